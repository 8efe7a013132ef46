using System.Numerics;

namespace Game.App.Screens;

/// <summary>An entry of a long list that <see cref="ScrollViewCuller"/> shows only while it is in view.</summary>
public interface IScrollViewCulled
{
    /// <summary>Whether the entry's object has been destroyed.</summary>
    bool isNull();

    /// <summary>Returns the entry's position in the world.</summary>
    Vector2 GetPosition();

    void Show(ScrollViewCuller culler);

    void Hide();
}
