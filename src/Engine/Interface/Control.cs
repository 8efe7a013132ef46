using Engine.Objects;

namespace Engine.Interface;

/// <summary>A part of the interface that the player can use: a button, a switch, a slider, a text field.</summary>
[FrameOrder(FrameOrderAttribute.Interface)]
public abstract class Control : Component, IFramed
{
    [Setup] private bool interactable = true;
    [Setup] private float disabledAlpha = 0.5f;

    /// <summary>Whether the player may use the control. If not, it looks faded.</summary>
    public bool Interactable
    {
        get => interactable;
        set
        {
            if (interactable == value) return;
            interactable = value;
            UpdateAppearance();
        }
    }

    /// <summary>Whether the control is active and enabled, and the player may use it and all groups around it.</summary>
    public bool IsUsable => IsActiveAndEnabled && !IsBlocked;

    /// <summary>Whether the finger that pressed the control is on it now.</summary>
    internal bool IsHeld
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            UpdateAppearance();
        }
    }

    /// <summary>Whether the player may not use the control, or a group around it.</summary>
    private protected bool IsBlocked
    {
        get
        {
            if (!interactable) return true;
            for (var group = FindAbove<Group>(); group is not null; group = group.Object.Parent?.FindAbove<Group>())
                if (!group.Interactable) return true;
            return false;
        }
    }

    protected override void OnEnabled() => UpdateAppearance();

    protected override void OnDisabled() => IsHeld = false;

    /// <summary>Updates the control's look, which shows whether it is usable and whether it is held.</summary>
    internal virtual void UpdateAppearance() => SetFade(Object, IsBlocked ? disabledAlpha : 1);

    private protected static void SetFade(SceneObject thing, float alpha)
    {
        if (thing.Get<BlockedFade>() is { } fade) fade.Alpha = alpha;
        else if (alpha < 1) thing.Add<BlockedFade>(fade => fade.Alpha = alpha);
    }
}
