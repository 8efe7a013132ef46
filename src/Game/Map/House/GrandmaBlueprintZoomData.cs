/*
 * Holds the tuning values for the camera motions as an asset, apart from the code that performs
 * them. The values are exposed through read-only properties, so code that uses the asset can't
 * change them by accident.
 */
using Engine.Objects;

namespace Game.Map.House;

/// <summary>Sizes and durations of the camera motions to grandma's house. Sizes are half the height of the view.</summary>
public sealed class GrandmaBlueprintZoomData : Asset
{
    [Setup] private float blueprintFadeInDelay = 0.5f;
    /// <summary>
    /// Half the view's height: 2.4 shows 4.8 world units from top to bottom.
    /// </summary>
    [Setup] private float cameraSizeOnZoomForBlueprint = 2.4f;
    [Setup] private float cameraTimeToMoveForBlueprint = 0.9f;
    [Setup] private float cameraTimeToZoomForBlueprint = 0.9f;
    [Setup] private float cameraTimeToZoomOutForBlueprint = 0.9f;
    /// <summary>
    /// A smaller size means a closer view: 0.5 shows a height of 1 unit, against 4.8 for the plan.
    /// </summary>
    [Setup] private float cameraSizeOnZoomForRoom = 0.5f;
    [Setup] private float cameraTimeToMoveForRoom = 0.9f;
    [Setup] private float cameraTimeToZoomForRoom = 0.9f;
    [Setup] private float loadingScreenDelay = 1;
    /// <summary>
    /// Starts with the same value as the size for the plan but is separate, so changing one leaves
    /// the other as it is.
    /// </summary>
    [Setup] private float cameraSizeOnZoomForRoomInHouse = 2.4f;
    [Setup] private float mainMenuLoadDelay = 0.5f;

    public float BlueprintFadeInDelay => blueprintFadeInDelay;

    public float CameraSizeOnZoomForBlueprint => cameraSizeOnZoomForBlueprint;

    public float CameraTimeToMoveForBlueprint => cameraTimeToMoveForBlueprint;

    public float CameraTimeToZoomForBlueprint => cameraTimeToZoomForBlueprint;

    public float CameraTimeToZoomOutForBlueprint => cameraTimeToZoomOutForBlueprint;

    public float CameraSizeOnZoomForRoom => cameraSizeOnZoomForRoom;

    public float CameraTimeToMoveForRoom => cameraTimeToMoveForRoom;

    public float CameraTimeToZoomForRoom => cameraTimeToZoomForRoom;

    public float LoadingScreenDelay => loadingScreenDelay;

    public float CameraSizeOnZoomForRoomInHouse => cameraSizeOnZoomForRoomInHouse;

    public float MainMenuLoadDelay => mainMenuLoadDelay;
}
