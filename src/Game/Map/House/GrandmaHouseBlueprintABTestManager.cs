using Engine.Objects;

namespace Game.Map.House;

/// <summary>
/// Opens the plan of grandma's house from the map, after a camera motion unless the remote configuration has switched that off.
/// </summary>
public sealed class GrandmaHouseBlueprintABTestManager : Component
{
    [Setup] private GrandmaHouseInteractionManager grandmaHouseBlueprintWithFlow = null!;
    [Setup] private Trellum.UI.Overlay grandmaHouseBlueprintWithoutFlow = null!;
    [Setup] private bool shouldSkipBlueprintFlow;

    [Operation]
    public void OnPlayButtonPressed()
    {
        if (shouldSkipBlueprintFlow) grandmaHouseBlueprintWithoutFlow.Show();
        else grandmaHouseBlueprintWithFlow.StartGrandmaHouseFlow();
    }

    [Operation]
    public void DisableBlueprintFlow() => shouldSkipBlueprintFlow = true;
}
