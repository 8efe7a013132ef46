using Engine.Objects;
using Game.App.Storing;
using Game.Diy.AugmentedReality;
using Game.Diy.People;
using Game.Guided;
using Game.Tests.Behaviours;

namespace Game.Tests.Diy;

/// <summary>What a device would show that finds floors and pictures in its camera's view.</summary>
public sealed class AugmentedRealityTests : IDisposable
{
    private readonly Playroom room = new("Serialized_Home", Playroom.GameContent);

    public AugmentedRealityTests()
    {
        room.WaitForRoom();
        TutorialSerializer.SaveTutorialCompleted(TutorialManager.Tutorials.CameraIntroductionNew);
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
        room.Play("wait 0.5, expect gone OnTheFloor, expect visible Outline, expect gone CameraScreen/Screen/Scene/Frame, tap CameraScreen/Screen/How, wait 0.3");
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
}
