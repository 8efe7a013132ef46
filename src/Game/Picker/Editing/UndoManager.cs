namespace Game.Picker.Editing;

/// <summary>A stack with a record for each change. The first record is for the original state and can't be undone.</summary>
public sealed class UndoManager<T>
{
    private readonly Stack<T> undoActionStack = [];

    public bool CanUndo => undoActionStack.Count > 1;

    public void AddActionToUndoStack(T action) => undoActionStack.Push(action);

    /// <summary>Removes the last record and returns it.</summary>
    public T UndoAndReturnAction() => undoActionStack.Pop();

    public T GetPeekAction() => undoActionStack.Peek();

    public void Clear() => undoActionStack.Clear();
}
