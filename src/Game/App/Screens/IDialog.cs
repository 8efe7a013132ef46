namespace Game.App.Screens;

/// <summary>Something that wants an answer. The back key closes it before it leads anywhere else.</summary>
public interface IDialog
{
    bool IsOpen { get; }

    /// <summary>As if the player had pressed its cross; one without a cross stays.</summary>
    void Close();
}
