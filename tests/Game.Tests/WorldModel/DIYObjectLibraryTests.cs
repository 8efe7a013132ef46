using System.Numerics;
using Engine.Content;
using Engine.Objects;
using Game.Picker;
using Game.Tests.Behaviours;
using Game.WorldModel;
using Game.WorldModel.Made;
using Game.WorldModel.Saving;

namespace Game.Tests.WorldModel;

public sealed class DIYObjectLibraryTests : IDisposable
{
    private readonly Playroom room = new();
    private readonly DIYObjectLibrary library;

    public DIYObjectLibraryTests()
    {
        library = new SceneObject("Library").Add<DIYObjectLibrary>();
        Assets.Get<SceneToPremadeObjectsList>("Places").Initialize();
        room.Run(0.1);
    }

    public void Dispose() => room.Dispose();

    [Fact]
    public void EveryCopyHasAnIdOfItsOwn()
    {
        var (one, other) = (Place(-4), Place(4));
        Assert.NotEqual(one.Get<Serialized>()!.GetID(), other.Get<Serialized>()!.GetID());
        Assert.Equal([one, other], library.GetClones(DiyObjectType.Chair, "Stool")!);
        one.Destroy();
        room.Run(0.1);
        Assert.Equal([other], library.GetClones(DiyObjectType.Chair, "Stool")!);
    }

    [Fact]
    public void WhatStandsOnAThingThatIsThrownAwayFalls()
    {
        var stool = Place(0);
        var cup = room.Put("Cup", 0, -2.7f);
        Assert.True(cup.IsBelow(stool));

        stool.Get<DIYObject>()!.Delete();
        room.Run(2);

        Assert.False(stool.Active);
        Assert.True(cup is { IsActive: true, Parent: null });
        Assert.True(cup.Get<Draggable>()!.CanBePickedUp);
        Assert.False(library.HasGameObject(DiyObjectType.Chair, "Stool"));
    }

    [Fact]
    public void EachPlaceOffersItsOwnThingsOrThoseForAll()
    {
        var places = Assets.Get<SceneToPremadeObjectsList>("Places");
        Assert.Equal("Stool", Assert.Single(Assert.Single(places.GetPremadeObjects("Elsewhere")).GetObjects(ObjectPickerRoom.Kitchen, ObjectType.Chair)).objectName);
        Assert.Empty(places.GetPremadeObjects("")[0].GetObjects(ObjectPickerRoom.Bedroom, ObjectType.Bed));
        Assert.Empty(places.GetBasePremadeObjects());
    }

    [Theory]
    [InlineData("Toy1")]
    [InlineData("Toy2", "Toy1")]
    [InlineData("Toy4", "Toy1", "Toy3")]
    public void ANameIsFoundThatNobodyHas(string expected, params string[] taken) =>
        Assert.Equal(expected, Assets.Get<DiyDefaultNames>("Names").GetDefaultNameFor(DiyObjectType.Draggable, taken.ToHashSet()));

    private SceneObject Place(float x)
    {
        var stool = DiyCreatorList.Create(DiyObjectType.Chair, "Stool")!;
        stool.Position = new Vector3(x, -4.5f, 0);
        return stool;
    }
}
