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
}
