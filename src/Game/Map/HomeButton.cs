using Engine.Interface;
using Engine.Objects;
using Game.App.Navigation;
using Game.Map.House;

namespace Game.Map;

/// <summary>
/// Leaves a place. Rooms of the house open its plan, on which the player chooses where to go; other places lead to the map.
/// </summary>
public sealed class HomeButton : Component
{
    [Setup] private GrandmaHouseBlueprintButtonManager? grandmaHouseBlueprint;

    private Button? button;

    protected override void OnCreated()
    {
        if (PlaceName.Current is { IsTheme: true } or { IsOwn: true }) return;
        Get<SceneLoadDelegate>()?.Destroy();
        Get<SceneNavigator>()?.Destroy();
        button = Get<Button>();
        button?.OnClick += OpenBlueprint;
    }

    protected override void OnDestroyed() => button?.OnClick -= OpenBlueprint;

    [Operation]
    public void OpenBlueprint() => grandmaHouseBlueprint?.Show();
}
