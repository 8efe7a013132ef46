using System.Numerics;
using Engine.Drawing;
using Engine.Objects;
using Game.Diy.AugmentedReality;
using Game.Diy.People;
using Game.Tests.Behaviours;
using Game.WorldModel.Made;

namespace Game.Tests.Diy;

/// <summary>What a device would show that finds floors and pictures in its camera's view.</summary>
public sealed class AugmentedRealityTests : IDisposable
{
    private readonly Playroom room = new("Serialized_Home", Playroom.GameContent);

    public AugmentedRealityTests()
    {
        PhotoStudio.Enter(room);
    }

    public void Dispose() => room.Dispose();

    [Theory]
    [InlineData(ARState.Unsupported)]
    [InlineData(ARState.Ready)]
    public void HowToMoveTheOutlineIsToldOnceWhereThatIsPossible(ARState state)
    {
        ARAvailabilityInitializer.Service = new AbleDevice(state);
        var maker = Scenes.First<V3B>()!;
        var isAble = state == ARState.Ready;
        maker.StartCapture();
        room.Play(isAble ? "wait 0.5, tap OnTheFloor/Panel/Next" : "wait 0.5, expect gone OnTheFloor");
        room.Play("tap CameraScreen/Screen/Back, wait 0.5");
        maker.StartCapture();
        room.Play("wait 0.5, expect gone OnTheFloor, tap Shutter/How, wait 0.3");
        if (isAble) room.Play("tap OnTheFloor/Panel/Next, wait 0.3");
        room.Play("expect visible HowToPhotograph/Sheet/Panel, key Escape, wait 0.3, tap CameraScreen/Screen/Back, wait 0.5");
        Assert.Empty(room.Complaints);
    }

    /// <summary>The first visit has two warnings and a few words before there is a way back; later ones have one warning.</summary>
    [Fact]
    public void AFriendStandsInTheOwnRoomWhereTheDeviceFindsFloors()
    {
        room.Play("scene Main, wait 1, expect visible Interface/Home, expect gone AroundYou/Go");
        ARAvailabilityInitializer.Service = new AbleDevice(ARState.Ready);
        room.Play("scene Serialized_Home, scene Main, wait 1, tap AroundYou/Go, expect scene ARScene, wait 0.5, expect gone Return, tap LookOut/Sheet/Panel/Yes, wait 0.4, key Escape, wait 0.4");
        room.Play("expect visible Friend/Shadow, tap Words/Next, wait 0.3, expect gone Return, tap Words/Next, wait 0.3, expect gone Words, tap Return, expect scene Main");
        room.Play("wait 1, tap AroundYou/Go, expect scene ARScene, wait 0.5, expect visible Return, tap LookOut/Sheet/Panel/Yes, wait 0.4, expect gone Together/Sheet, key Escape, expect scene Main");
        Assert.Empty(room.Complaints);
    }

    [Theory]
    [InlineData(ARState.Unsupported)]
    [InlineData(ARState.Ready)]
    public void WhatWasMadeStandsOnItsDrawingWhereTheDeviceFindsIt(ARState state)
    {
        var device = new AbleDevice(state);
        ARAvailabilityInitializer.Service = device;
        var name = ToyMaking.Make(Picture.FromPixels(20, 40, Enumerable.Repeat(new Pixel(200, 30, 30), 800).ToArray()), "Boat").Name;
        room.Run(2);
        Assert.Equal(state == ARState.Ready ? [name] : [], CreateTrackingImages.TextureData.Keys);
        room.Play("scene ARDrawings, wait 1, tap LookOut/Sheet/Panel/Yes, wait 0.5");
        Assert.Equal(CreateTrackingImages.TextureData.Keys, device.Images);
        if (state != ARState.Ready) return;

        device.See(new TrackedImages([new(name, new Vector3(2, 1, 0)), new("Stranger", default)], [], []));
        room.Play($"wait 1, expect gone Hint, expect visible \"{name}\"");
        var boat = Assert.Single(Scenes.All<DIYObject>(), thing => thing.Name == name).Object;
        device.See(new TrackedImages([], [new(name, new Vector3(3, 1, 0))], []));
        Assert.Equal((new Vector3(3, 1, 0), Vector3.One), (boat.Position, boat.LocalScale));
        device.See(new TrackedImages([], [], [new(name, default)]));
        Assert.False(boat.Active);
        room.Play("tap Home, expect scene Main");
        Assert.Empty(room.Complaints);
    }
}
