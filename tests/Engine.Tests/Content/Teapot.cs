/*
 * Serves as the target for content tests, which fill its fields from JSON and read them back. Its
 * starting values matter, since tests use them to tell untouched, replaced and reset fields apart.
 */
using System.Numerics;
using Engine.Content;
using Engine.Drawing;
using Engine.Objects;
using Engine.Physics;

namespace Engine.Tests.Content;

/// <summary>Has a setup field of every type that content can write.</summary>
public class Teapot : Component, ISpout
{
    public enum Shape { Round, Tall }

    /// <summary>
    /// A list in content combines the flags, so ["Sweet", "Hot"] gives 1 | 2 = 3.
    /// </summary>
    [Flags]
    public enum Taste { Plain = 0, Sweet = 1, Hot = 2 }

    [Setup] public string? Label { get; set; }
    [Setup] public int Cups { get; set; }
    /// <summary>
    /// Shows up again when an extending template sets "heat" to null.
    /// </summary>
    [Setup] public float Heat { get; set; } = 0.5f;
    [Setup] public bool IsFull { get; set; }
    [Setup] public Shape Form { get; set; }
    [Setup] public Taste Tastes { get; set; }
    [Setup] public Vector2 Handle { get; set; }
    [Setup] public Vector3? Lid { get; set; }
    [Setup] public Color Paint { get; set; }
    [Setup] public LayerMask StandsOn { get; set; }
    /// <summary>
    /// Starts with an entry so that a list from content can be seen to replace it, not add to it.
    /// </summary>
    [Setup] public List<string> Guests { get; set; } = ["Nobody"];
    [Setup] public Dictionary<string, int> Sugar { get; set; } = [];
    [Setup] public Biscuit[] Biscuits { get; set; } = [];
    [Setup] public Blend? Leaves { get; set; }
    [Setup] public AssetReference<Blend> Spare { get; set; }
    [Setup] public SceneObject? Saucer { get; set; }
    [Setup] public ISpout? Other { get; set; }
    [Setup] public InteractionList WhenDone { get; set; } = new();

    public List<string> Poured { get; } = [];

    [Operation]
    public void Pour(string into, int cups = 1) => Poured.Add($"{into} {cups}");

    [Operation]
    public void Boil() => Poured.Add("boiled");

    /// <summary>
    /// Lacks [Operation] on purpose, unlike Pour and Boil, and throws if it is called.
    /// </summary>
    public void Smash() => throw new InvalidOperationException("Nobody may call this from content");
}
