using Engine.Content;
using Engine.Drawing;
using Engine.Objects;
using Game.Diy.Imaging;
using Game.Picker;
using Game.Tests.Behaviours;
using Game.WorldModel;
using Game.WorldModel.Made;

namespace Game.Tests.Diy;

public sealed class ObjectCreatorTests : IDisposable
{
    private readonly Playroom room = new("Serialized_DIY_House_EmptyHouse", Playroom.GameContent, Playroom.Folder("workshop"));

    public void Dispose() => room.Dispose();

    [Fact]
    public void A_photo_becomes_a_toy_that_is_there_again_after_a_restart()
    {
        room.WaitForRoom();
        var sheet = new PixelSheet(Picture.FromFile(File.ReadAllBytes(Path.Combine(Playroom.Folder("photos"), "teddy.png")))!);
        ImageProcessor.RemoveBG(sheet, 0.25f);
        ImageProcessor.AutoCrop(sheet);
        var name = OpenWorkshop().OnConfirmed(sheet.ToPicture(), "Toy1")!.Name;
        var second = Scenes.First<ObjectCreator>()!.OnConfirmed(sheet.ToPicture(), "toy1")!.Name;
        Assert.StartsWith("toy1-2#", second);
        room.Run(1);
        Assert.NotNull(ObjectPicker.ObjectInstance!.GetOwnButton(name));

        room.Restart();
        OpenWorkshop();
        room.Run(1);
        Assert.NotNull(ObjectPicker.ObjectInstance!.GetOwnButton(name));
        var toy = DiyCreatorList.Create(DiyObjectType.Draggable, name)!;
        toy.Active = true;
        toy.Get<Draggable>()!.Spawned();
        room.Run(2);
        Assert.True(toy.Get<Draggable>()!.CanBePickedUp);
        Assert.Empty(room.Complaints);
    }

    private static ObjectCreator OpenWorkshop() => Assets.Get<SceneObject>("ToyWorkshop").Copy().Get<ObjectCreator>()!;
}
