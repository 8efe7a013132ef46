namespace Game.Picker.Editing;

/// <summary>Remembers how something was after each change. The first record is how it was to begin with, and always stays.</summary>
public sealed class UndoManager<T>
{
    private readonly Stack<T> undoActionStack = [];

    public bool CanUndo => undoActionStack.Count > 1;

    public void AddActionToUndoStack(T action) => undoActionStack.Push(action);

    /// <summary>Takes the last record away, and answers it.</summary>
    public T UndoAndReturnAction() => undoActionStack.Pop();

    public T GetPeekAction() => undoActionStack.Peek();

    public void Clear() => undoActionStack.Clear();
}
