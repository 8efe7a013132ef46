using Engine.Interface;
using Engine.Objects;
using Game.App.Navigation;

namespace Game.Gallery;

/// <summary>Shows some buttons only if the gallery was opened from a place that players furnish themselves.</summary>
public sealed class OnlineGalleryButtonsManager : Component
{
    [Setup] private List<Button> buttonsToHideInDiyScene = [];
    [Setup] private List<string> diyScenesList = [];

    public bool IsOpenedFromDiyScene => diyScenesList.Contains(SceneNavigator.lastLoadedScene);

    protected override void OnCreated()
    {
        foreach (var button in buttonsToHideInDiyScene) button.Object.Active = IsOpenedFromDiyScene;
    }
}
