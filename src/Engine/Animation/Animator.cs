using Engine.Objects;

namespace Engine.Animation;

/// <summary>Plays controllers side by side on an object: triggers, flags and numbers lead them from clip to clip.</summary>
public sealed class Animator : Component
{
    [Setup] private List<Controller> controllers = [];

    /// <summary>Laid over one another in this order. Giving it others starts them from their beginning.</summary>
    public IReadOnlyList<Controller> Controllers
    {
        get => controllers;
        set => controllers = [.. value];
    }

    /// <summary>The names of all triggers and flags that its controllers know, in their order.</summary>
    public IReadOnlyList<string> Parameters => [];

    /// <summary>Whether one of its controllers knows this trigger or flag.</summary>
    public bool HasTrigger(string name) => false;

    /// <summary>Stays set until a controller uses it or it is reset. One that nobody knows does nothing, nor does any while the animator is hidden.</summary>
    [Operation]
    public void SetTrigger(string name) { }

    [Operation]
    public void ResetTrigger(string name) { }

    /// <summary>Stays as it is, also while the animator is hidden.</summary>
    [Operation]
    public void SetFlag(string name, bool value) { }

    public bool GetFlag(string name) => false;

    [Operation]
    public void SetNumber(string name, float value) { }

    public float GetNumber(string name) => 0;
}
