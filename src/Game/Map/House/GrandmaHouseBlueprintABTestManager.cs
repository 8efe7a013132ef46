using Engine.Objects;

namespace Game.Map.House;

/// <summary>Opens the plan of grandma's house from the map: with the flight there, unless the makers have switched that off from afar.</summary>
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
