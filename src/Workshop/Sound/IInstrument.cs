namespace Workshop.Sound;

/// <summary>Turns a note into a wave.</summary>
public interface IInstrument
{
    /// <param name="loop">Samples of the loop that the note sounds in; 0 if the sound plays once.</param>
    float[] Play(Note note, int loop);
}
