/*
 * Builds SceneObject trees from blueprints in phases. CreateTree and CreateChild make objects and
 * components and note in shared lists what is still to be set; Fill then reads the values, moves
 * objects to their spots and fits the boxes; Check examines the finished components. The calls
 * must come in that order. The lists and the object count are not cleared, so they span everything
 * one instance creates. Most content errors are reported and cost one step, but exceeding a limit
 * throws out of the creating call.
 */
using System.Numerics;
using System.Reflection;
using Engine.Dolls;
using Engine.Drawing;
using Engine.Objects;
using Engine.Physics;

namespace Engine.Content;

/// <summary>
/// Creates a detached object tree from a blueprint: first all objects and components, then their values, which may refer to any of them.
/// </summary>
internal sealed class TreeBuilder(ValueReader valueReader, ClassNames classes, ContentErrors errors)
{
    // Far more than any place needs. Without limits, a damaged pack could use up the memory.
    private const int MaxObjects = 10_000;
    private const int MaxDepth = 100;

    /// <summary>
    /// The key is stored with each component because a child made from a template can have another
    /// $key than the objects around it.
    /// </summary>
    private readonly List<(Component Component, MapNode Values, string Key)> components = [];
    private readonly List<(SceneObject Thing, Node Spot)> spots = [];
    /// <summary>
    /// Counts over all calls of CreateChild, nested ones included, so the limit applies to their
    /// total. A root from CreateTree isn't counted.
    /// </summary>
    private int objectCount;

    /// <summary>Creates the objects and components of a tree. Call <see cref="Fill"/> to set their values.</summary>
    /// <param name="key">The value that <c>$key</c> stands for.</param>
    public SceneObject CreateTree(string name, MapNode blueprint, string key)
    {
        var root = SceneObject.Detached(name);
        AddContents(root, blueprint, key, 0);
        return root;
    }

    /// <summary>Adds an object with its descendants to a parent.</summary>
    public void CreateChild(SceneObject parent, string name, MapNode blueprint, string key, int level = 0)
    {
        if (++objectCount > MaxObjects) throw new ContentException(blueprint.Origin, $"This makes more than {MaxObjects} objects");
        // A root is level 0 and its children level 1, so level 100 still passes and 101 throws.
        if (level > MaxDepth) throw new ContentException(blueprint.Origin, $"These objects are nested deeper than {MaxDepth} levels");
        // The rig may already have created the child.
        AddContents(
            parent.Child(name) ?? new SceneObject(name, parent), blueprint,
            (blueprint[TemplateMerger.TemplateKey] as ValueNode)?.Text ?? key, level);
    }

    /// <summary>Sets the values of all components. Those that can't be read are reported and left out.</summary>
    public void Fill()
    {
        foreach (var (component, entries, key) in components)
        {
            // These names are handled here and not by the value reader: "enabled" just below,
            // "area" in FitBox.
            ReadOnlySpan<string> alsoKnown = component is Box ? ["enabled", "area"] : ["enabled"];
            valueReader.Fill(component, component.Type.SetupFields, entries, new ReadContext(component.Object, key), alsoKnown);
            // Comes after the component's other values. If it can't be read, Enabled stays as it
            // was.
            if (entries["enabled"] is { } enabled && valueReader.TryRead(enabled, typeof(bool), default, out var isEnabled))
                component.Enabled = (bool)isEnabled!;
        }
        // Spots need the pictures that the loop above has set, on whichever object they are. They
        // run in order of creation, parents before children. Boxes follow, since an area may be
        // measured on a surrounding picture and so depend on where its object now is.
        foreach (var (thing, spot) in spots) Attempt(() => PutOnSpot(thing, spot));
        foreach (var (component, entries, _) in components)
            if (component is Box box) Attempt(() => FitBox(box, entries));
    }

    /// <summary>Lets the components check how content uses them, and reports the errors.</summary>
    public void Check(bool isInScene)
    {
        foreach (var (component, entries, _) in components)
        {
            // The layer's name is known only after Fill. The error points at the "layer" entry, or
            // at the whole component if content doesn't write one.
            if (component is Layered layered && SortingLayers.IndexOf(layered.Layer) < 0)
                errors.Report((entries["layer"] ?? entries).Origin, $"There is no drawing layer \"{layered.Layer}\"");
            if (component is not IContentChecked checkable) continue;
            foreach (var problem in checkable.FindFaults(isInScene)) errors.Report(entries.Origin, problem);
        }
    }

    private void AddContents(SceneObject thing, MapNode blueprint, string key, int level)
    {
        // The rig goes first because it may create children, which CreateChild then finds by name
        // and completes instead of making them twice.
        if (blueprint["rig"] is { } rig) Attempt(() => CreateDoll(thing, rig));
        foreach (var (name, node) in blueprint.Entries)
            if (char.IsUpper(name[0])) AddComponent(thing, name, node, key);
        // TemplateMerger leaves "picture" on the object only if there is no child Main, Image or
        // Sprite to take it, so the object gets a Sprite of its own here.
        if (blueprint["picture"] is { } picture)
            AddComponent(thing, ClassNames.GetFullName(typeof(Sprite)), MapNode.Empty(picture.Origin).With("picture", picture), key);
        // The first value that can't be read ends this step, position included; the object keeps
        // its components and still gets its children.
        Attempt(() => SetOwnValues(thing, blueprint));
        foreach (var (name, node) in blueprint.Entries)
            if (name[0] == '#' && node is MapNode child) CreateChild(thing, name[1..], child, key, level + 1);
    }

    private void AddComponent(SceneObject thing, string name, Node node, string key)
    {
        if (classes.Find(name, out var problem) is not { } type) errors.Report(node.Origin, problem);
        else if (node is not MapNode entries) errors.Report(node.Origin, $"{name} takes a map of its values, not {node.Describe()}");
        else if (TryCreate(type, node.Origin) is { } component)
        {
            // Only a component that was created and attached enters the list, so Fill and Check
            // needn't test for failures.
            thing.Add(component);
            components.Add((component, entries, key));
        }
    }

    private Component? TryCreate(Type type, Origin origin)
    {
        // Allows constructors that aren't public. An exception thrown inside one arrives wrapped
        // in a TargetInvocationException, hence GetBaseException for the message.
        try { return (Component)Activator.CreateInstance(type, nonPublic: true)!; }
        catch (Exception failure) when (failure is TargetInvocationException or MissingMethodException)
        {
            errors.Report(origin, $"{type.Name} can't be created: {failure.GetBaseException().Message}");
            return null;
        }
    }

    private void SetOwnValues(SceneObject thing, MapNode blueprint)
    {
        foreach (var (name, node) in blueprint.Entries)
        {
            switch (name)
            {
                // Only noted here, because the pictures aren't read yet; Fill does the rest.
                case "spot": spots.Add((thing, node)); break;
                case "active": thing.Active = valueReader.Read(node, typeof(bool), default) is true; break;
                case "layer": thing.Layer = PlainValues.ReadLayer(node); break;
                case "angle": thing.LocalAngle = PlainValues.ReadFloat(node); break;
                case "scale": thing.LocalScale = new Vector3(new Vector2(PlainValues.ReadNumbers(node, 2)), 1); break;
                // Known names that are used elsewhere: the first three in SetPosition, "picture"
                // and "rig" in AddContents, the template key in CreateChild.
                case "at" or "anchor" or "size" or "picture" or "rig" or TemplateMerger.TemplateKey: break;
                case [>= 'a' and <= 'z', ..]:
                    errors.Report(node.Origin,
                        $"An object has no \"{name}\" of its own; components begin with a capital letter, children with #");
                    break;
            }
        }
        SetPosition(thing, blueprint["at"], blueprint["anchor"], blueprint["size"]);
    }

    /// <summary>Sets the position, or the layout frame if the object belongs to the interface.</summary>
    private static void SetPosition(SceneObject thing, Node? at, Node? anchor, Node? size)
    {
        // An object counts as part of the interface if it already has a frame or if content writes
        // an anchor or a size. Otherwise "at" is a plain position, with or without depth.
        if (thing.Frame is null && anchor is null && size is null)
        {
            if (at is not null) thing.LocalPosition = PlainValues.ReadPosition(at);
            return;
        }
        // A frame that exists already stays untouched if content says nothing about it.
        if (anchor is null && at is null && size is null) return;
        try
        {
            Interface.Frame.Of(thing).Place(
                anchor is null ? null : PlainValues.ReadText(anchor),
                at is null ? default : new Vector2(PlainValues.ReadNumbers(at, 2)),
                size is null ? null : new Vector2(PlainValues.ReadNumbers(size, 2)));
        }
        catch (ArgumentException fault) { throw new ContentException(anchor!.Origin, fault.Message); }
    }

    private static void CreateDoll(SceneObject thing, Node rig)
    {
        var character = PlainValues.ReadText(rig);
        // If no rig is loaded, Current is null and every doll counts as missing.
        if (Rig.Current?.Has(character) is not true) throw new ContentException(rig.Origin, $"There is no doll \"{character}\"");
        Doll.CreateOn(thing, character);
    }

    private static void PutOnSpot(SceneObject thing, Node spot)
    {
        var position = new Vector2(PlainValues.ReadNumbers(spot, 2));
        // The search starts at the parent, so the object's own picture is not what the spot refers
        // to.
        var sprite = PictureCoordinates.FindSurroundingSprite(thing.Parent)
            ?? throw new ContentException(spot.Origin, "There is no picture around that could have this spot");
        // Local positions are in the parent's units, so the spot is converted for the parent. As
        // this runs in Fill, it replaces a position set from "at".
        thing.LocalPosition = new Vector3(PictureCoordinates.ToLocal(thing.Parent!, sprite, position), 0);
    }

    /// <summary>
    /// Fits a box to an area or a size, or else to the object's picture. With a size, the object is at the middle of the box's lower edge.
    /// </summary>
    private static void FitBox(Box box, MapNode entries)
    {
        Bounds bounds;
        // "area" wins over "size", and "size" over the picture. The size branch relies on Fill
        // having set box.Size: 2 by 3 gives the corners (-1, 0) and (1, 3), and so the centre (0,
        // 1.5).
        if (entries["area"] is { } area) bounds = PictureCoordinates.ConvertArea(box.Object, new Vector4(PlainValues.ReadNumbers(area, 4)));
        else if (entries["size"] is not null) bounds = new Bounds(new Vector2(-box.Size.X / 2, 0), new Vector2(box.Size.X / 2, box.Size.Y));
        else if (PictureCoordinates.FindSprite(box.Object) is { } sprite) bounds = PictureCoordinates.GetPictureBounds(box.Object, sprite);
        else
        {
            throw new ContentException(entries.Origin,
                $"The box of {box.Object.Name} has no picture to follow: give it a \"size\" or an \"area\"");
        }
        box.Size = bounds.Size;
        // An offset written in content stays; the size always comes from the bounds.
        if (entries["offset"] is null) box.Offset = bounds.Center;
    }

    /// <summary>
    /// Runs one step so that a content error in it is reported and the next step still happens.
    /// Other exceptions pass through.
    /// </summary>
    private void Attempt(Action action)
    {
        try { action(); }
        catch (ContentException fault) { errors.Report(fault); }
    }
}
