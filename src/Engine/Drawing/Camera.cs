using System.Numerics;
using Engine.Objects;

namespace Engine.Drawing;

/// <summary>Shows a part of the world on the screen, or draws it into a picture. Disabled, it only draws pictures.</summary>
public sealed class Camera : Component
{
    private static Camera? main;

    [Setup] private float size = 5;
    [Setup] private Color background = Color.Parse("#FFF4DF");
    [Setup] private int order;
    [Setup] private List<string> layers = [];

    /// <summary>The camera that shows the world: the first one that is active, created or not.</summary>
    public static Camera? Main => main is { IsActiveAndEnabled: true } ? main : main = Scenes.All<Camera>().Find(camera => camera.IsActiveAndEnabled);

    /// <summary>Half the height of the view, in world units.</summary>
    public float Size { get => size; set => size = value; }

    public Color Background { get => background; set => background = value; }

    /// <summary>Which of several cameras draws first; those that follow leave out the background.</summary>
    public int Order { get => order; set => order = value; }

    /// <summary>The layers that it shows; all, if none are named.</summary>
    public List<string> Layers => layers;

    /// <summary>What it shows of the world.</summary>
    public Bounds View
    {
        get
        {
            var half = new Vector2(size * Screen.Aspect, size);
            var center = new Vector2(Object.Position.X, Object.Position.Y);
            return new Bounds(center - half, center + half);
        }
    }

    public Vector2 ScreenToWorld(Vector2 pixel) => View.Min + pixel / Screen.Size * View.Size;

    public Vector2 WorldToScreen(Vector2 point) => (point - View.Min) / View.Size * Screen.Size;

    /// <summary>Draws what it sees into a new picture, which the caller destroys.</summary>
    /// <param name="area">The part of the world; all that the camera shows, if none is given.</param>
    public Picture Capture(int width, int height, Bounds? area = null) => throw new NotImplementedException();
}
