using System.Numerics;
using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Engine.Platform;

namespace Engine.Tests.Interface;

/// <summary>A game with a camera and an empty canvas, on a screen where a pixel is an interface unit.</summary>
internal sealed class InterfaceFixture : IDisposable
{
    private readonly HeadlessGame game = new(options: new GameOptions { Size = new Vector2(1920, 1080) });

    public InterfaceFixture()
    {
        Camera = new SceneObject("Camera") { Position = new Vector3(0, 0, -10) }.Add<Camera>();
        Canvas = new SceneObject("Canvas").Add<Canvas>();
        Run();
    }

    public Camera Camera { get; }

    public Canvas Canvas { get; }

    /// <summary>Adds a node to the canvas, or to another node.</summary>
    public SceneObject AddNode(
        string anchor = "middle", Vector2 at = default, Vector2? size = null, SceneObject? on = null, string name = "Node")
    {
        var node = new SceneObject(name, on ?? Canvas.Object);
        Frame.Of(node).Place(anchor, at, size);
        return node;
    }

    /// <summary>Adds a node that is visible and can be pressed.</summary>
    public SceneObject AddPanel(
        string anchor = "middle", Vector2 at = default, Vector2? size = null, SceneObject? on = null, string name = "Panel")
    {
        var panel = AddNode(anchor, at, size ?? new Vector2(100), on, name);
        panel.Add<Image>();
        return panel;
    }

    public void Run(int frames = 1)
    {
        for (; frames > 0; frames--) game.RunFrame();
    }

    /// <summary>Returns the screen position of an object's middle, in pixels.</summary>
    public Vector2 GetPixel(SceneObject thing, Vector2 offset = default)
    {
        var middle = thing.Frame?.Area.Center ?? default;
        return Camera.WorldToScreen(Vector2.Transform(middle + offset, thing.ToWorld));
    }

    /// <summary>Sets a field that otherwise only content can set.</summary>
    public static void SetField(Component component, string field, object value) =>
        ComponentType.Of(component.GetType()).SetupFields.Single(known => known.Name == field).Field.SetValue(component, value);

    /// <summary>Makes the interactions that content writes as "Activate" on this object.</summary>
    public static InteractionList MakeActivation(SceneObject thing)
    {
        var list = new InteractionList();
        list.AddInteraction(new Interaction(thing, activate: true));
        return list;
    }

    public Pixel ColorAt(Vector2 pixel)
    {
        using var picture = game.TakePicture();
        var color = picture.GetPixel((int)pixel.X, picture.Height - 1 - (int)pixel.Y);
        return new Pixel(color.Red, color.Green, color.Blue);
    }

    /// <summary>Puts the finger down and runs the frame in which the game handles it.</summary>
    public void Press(SceneObject thing) => Press(GetPixel(thing));

    public void Press(Vector2 pixel)
    {
        game.Press(pixel);
        Run();
    }

    /// <summary>Moves the finger by a distance, evenly spread over a number of frames.</summary>
    public void Move(Vector2 distance, int frames = 1)
    {
        for (var frame = 0; frame < frames; frame++)
        {
            game.MoveTo(Engine.Input.Pointer.Position + distance / frames);
            Run();
        }
    }

    public void Release()
    {
        game.Release();
        Run();
    }

    public void Click(SceneObject thing)
    {
        Press(thing);
        Release();
    }

    public void Dispose() => game.Dispose();
}
