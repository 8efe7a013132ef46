using Engine.Audio;
using Engine.Objects;
using Game.App.Touch;
using Game.Tests.Behaviours;

namespace Game.Tests.Places;

public sealed class PlaceSoundsTests
{
    [Fact]
    public void A_tapped_character_greets_once()
    {
        using var place = new Playroom("Serialized_DIY_Scene", Playroom.GameContent);
        place.WaitForRoom();
        place.Put("Vessa", 0, -4).Get<Tappable>()!.Tap();
        place.RunFrame();
        var voice = FindSound("people-child-greet")!;
        place.Run(voice.Sound!.Duration + 0.05);
        Assert.False(voice.IsPlaying);
    }

    private static SoundSource? FindSound(string name) =>
        Scenes.All<SoundSource>().Find(source => source.IsPlaying && source.Sound!.Name.StartsWith(name, StringComparison.Ordinal));
}
