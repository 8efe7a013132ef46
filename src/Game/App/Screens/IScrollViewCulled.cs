using System.Numerics;

namespace Game.App.Screens;

/// <summary>An entry of a long list that is shown only while it is in sight.</summary>
public interface IScrollViewCulled
{
    /// <summary>Its object no longer exists.</summary>
    bool isNull();

    /// <summary>Where it is in the world.</summary>
    Vector2 GetPosition();

    void Show(ScrollViewCuller culler);

    void Hide();
}
