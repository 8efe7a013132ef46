/*
 * Checks characters made by players: that saved body parts get their shape back and that the
 * editor lists the right people. CreateCharacter copies the paper doll, names it and registers it
 * in the library, which is made after the playroom because it is an object in that room. Image
 * data must be serialized under a name before the character of that name is created.
 */
using System.Numerics;
using Engine.Content;
using Engine.Interface;
using Engine.Objects;
using Game.Characters;
using Game.Picker.People;
using Game.Tests.Behaviours;
using Game.WorldModel;
using Game.WorldModel.DiyObjects;

namespace Game.Tests.WorldModel;

/// <summary>Tests characters that players have made from photos of body parts.</summary>
public sealed class PaperDollTests : IDisposable
{
    private readonly Playroom room = new();
    private readonly DIYObjectLibrary library = new SceneObject("Library").Add<DIYObjectLibrary>();

    public void Dispose() => room.Dispose();

    [Fact]
    public void A_photo_characters_body_parts_keep_their_saved_size_position_and_angle()
    {
        var half = new Vector3(0.5f, 0.5f, 1);
        var turned = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, float.DegreesToRadians(-30));
        var serializer = new SceneObject("Maker").Add<DIYImageDataSerializer>();
        serializer.Initialize("Zoe#1");
        serializer.SetImageData([new() { bp = "Tail" }, new() { bp = "Head", s = half, r = turned, p = new Vector3(0, 2, 0) }], []);
        serializer.Serialize();

        // The first child is expected to have the values of the second entry, so entries are not
        // matched to body parts by their place in the list.
        var head = CreateCharacter("Zoe#1").Object.Children[0];

        Assert.Equal((half, new Vector3(0, 2, 0)), (head.LocalScale, head.LocalPosition));
        // The angle went in as radians in a quaternion and comes back in degrees, hence the
        // tolerance.
        Assert.Equal(-30, head.LocalAngle, 3);
    }

    [Fact]
    public void The_editor_lists_only_characters_that_are_editable_and_not_deleted()
    {
        var workshop = Assets.Get<SceneObject>("Workshop").Copy();
        var zoe = CreateCharacter("Zoe#1");
        var max = CreateCharacter("Max#1");
        var photo = CreateCharacter("Kim#1");
        photo.SetType(DiyObjectType.SingleCharacter);
        // Zoe is added twice and must be listed once; the character with the other type must be
        // left out.
        foreach (var person in new[] { zoe, max, photo, zoe }) workshop.Get<CharacterEditor>()!.AddCharacter(person.Get<Character>()!);
        Assert.Equal(["Zoe", "Max"], GetListedNames());

        // The list has to drop her by itself, as nothing is added or opened again before the next
        // check.
        zoe.Delete();
        Assert.Equal(["Max"], GetListedNames());

        // Reads the labels at the time of the comparison, so the second call sees the list after
        // the deletion.
        IEnumerable<string> GetListedNames() => workshop.AllBelow<Label>().Select(static label => label.Text);
    }

    /// <summary>
    /// The name goes to both components and to the library. RegisterClone comes last, when the doll
    /// has its name and its library entry.
    /// </summary>
    private DIYObject CreateCharacter(string name)
    {
        var doll = Assets.Get<SceneObject>("PaperDoll").Copy().Get<DIYObject>()!;
        doll.SetName(name);
        doll.Get<Base>()!.SetName(name);
        library.AddGameObjectData(doll.Type, doll.Object, name, isPreMade: false);
        doll.RegisterClone();
        return doll;
    }
}
