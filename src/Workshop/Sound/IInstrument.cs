namespace Workshop.Sound;

/// <summary>Turns notes into samples.</summary>
public interface IInstrument
{
    /// <param name="loop">The length in samples of the loop that contains the note; 0 if the sound plays once.</param>
    float[] Play(Note note, int loop);
}
