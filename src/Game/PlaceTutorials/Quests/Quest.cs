using Engine.Objects;

namespace Game.PlaceTutorials.Quests;

/// <summary>A list of tasks in a fixed order, which starts again with each visit. It can be a task of another quest.</summary>
public sealed class Quest : QuestTask
{
    [Setup] private List<QuestTask> tasks = [];
    [Setup] private bool shouldStartOnLoad;

    private readonly List<QuestTask> todo = [];
    private int position; // index of the last task that the player was asked for
    private bool isRunning;

    protected override void OnCreated()
    {
        foreach (var task in tasks)
        {
            task.OnCompletedEvent += OnTaskCompleted;
            task.OnResetEvent += OnTaskReset;
        }
        StartOver();
    }

    protected override void OnStarted()
    {
        if (shouldStartOnLoad) StartQuest();
    }

    protected override void OnDestroyed()
    {
        foreach (var task in tasks)
        {
            task.OnCompletedEvent -= OnTaskCompleted;
            task.OnResetEvent -= OnTaskReset;
        }
    }

    [Operation]
    public void StartQuest()
    {
        if (isRunning) return;
        isRunning = true;
        todo.RemoveAll(static task => task.HasCompleted); // some may be completed before they are asked for
        InstructNextOrComplete();
    }

    public override void Instruct()
    {
        base.Instruct();
        if (!HasCompleted) StartQuest();
    }

    public override void ResetTask()
    {
        // Must be read first, since the base call leaves the completed state and CanReset would
        // then be false.
        var canReset = CanReset();
        base.ResetTask();
        if (!canReset) return;
        isRunning = false;
        foreach (var task in tasks) task.ResetTask();
        StartOver();
    }

    private void StartOver()
    {
        todo.Clear();
        todo.AddRange(tasks.Where(static task => !task.HasCompleted));
        position = 0;
        isRunning = false;
    }

    /// <summary>
    /// Skips tasks that are already done: if the second of three was completed early, position goes
    /// from 0 to 2.
    /// </summary>
    private void InstructNext()
    {
        while (position < tasks.Count - 1 && !todo.Contains(tasks[position])) position++;
        tasks[position].Instruct();
    }

    private void OnTaskCompleted(QuestTask task)
    {
        if (!isRunning || !todo.Remove(task)) return;
        if (todo.Count == 0 || tasks[position] == task) InstructNextOrComplete();
    }

    private void InstructNextOrComplete()
    {
        if (todo.Count > 0)
        {
            InstructNext();
            return;
        }
        RunCompletedInteractions();
        Complete(Object);
    }

    private void OnTaskReset(QuestTask task)
    {
        if (isRunning && !todo.Contains(task)) todo.Add(task);
    }
}
