using Engine.Objects;

namespace Engine.Interface;

/// <summary>A part of the interface that can be used: a button, a switch, a slider, a text field.</summary>
[FrameOrder(FrameOrderAttribute.Interface)]
public abstract class Control : Component, IFramed
{
    [Setup] private bool interactable = true;
    [Setup] private float restingAlpha = 0.5f;

    /// <summary>Whether the player may use it; otherwise it shows that it rests.</summary>
    public bool Interactable
    {
        get => interactable;
        set
        {
            if (interactable == value) return;
            interactable = value;
            ShowState();
        }
    }

    /// <summary>Switched on, and neither it nor a group around it rests.</summary>
    public bool IsUsable => IsActiveAndEnabled && !IsResting;

    /// <summary>A finger that pressed it is on it now.</summary>
    internal bool IsHeld
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            ShowState();
        }
    }

    /// <summary>It, or a group around it, may not be used.</summary>
    private protected bool IsResting
    {
        get
        {
            if (!interactable) return true;
            for (var group = FindAbove<Group>(); group is not null; group = group.Object.Parent?.FindAbove<Group>())
                if (!group.Interactable) return true;
            return false;
        }
    }

    protected override void OnEnabled() => ShowState();

    protected override void OnDisabled() => IsHeld = false;

    /// <summary>Looks as it is: ready, held, or not to be used.</summary>
    internal virtual void ShowState() => MakePale(Object, IsResting ? restingAlpha : 1);

    private protected static void MakePale(SceneObject thing, float alpha)
    {
        if (thing.Get<RestingFade>() is { } fade) fade.Alpha = alpha;
        else if (alpha < 1) thing.Add<RestingFade>(fade => fade.Alpha = alpha);
    }
}
