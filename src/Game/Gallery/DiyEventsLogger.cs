/*
 * Turns creations and finished uploads into analytics events that carry only a type name. The
 * component listens to static events from its creation until it is destroyed. Creation handlers
 * take the type from the object or the event itself. An upload's result doesn't name a type, so
 * that handler looks it up in the static records of the last object and the last scene.
 */
using Backend.Records;
using Engine.Objects;
using Game.App.Services;
using Game.Characters;
using Game.Diy.Imaging;
using Game.Diy.People;
using Game.Gallery;
using Game.GalleryClient;
using Game.Picker.Editing;
using Game.UserScenes;
using Game.WorldModel.DiyObjects;

namespace Analytics;

/// <summary>Sends analytics events about what players create and upload.</summary>
public sealed class DiyEventsLogger : Component
{
    protected override void OnCreated()
    {
        ObjectCreator.OnNewObjectCreatedEvent += OnObjectCreated;
        V3B.OnCharacterSpawnedEvent += OnObjectCreated;
        CreateMultipleSprite.OnNewCharacterCreatedEvent += OnObjectCreated;
        DIYSceneCoordinator.OnSceneCreatedEvent += OnSceneCreated;
        BGPicker.OnBGCreatedEvent += OnBGCreated;
        DIYObjectUploader.OnUploadEndedEvent += OnObjectUploaded;
    }

    /// <summary>
    /// Static events keep their handlers alive, so each subscription in OnCreated needs its
    /// counterpart here. Otherwise a destroyed logger would go on logging, and a new one would
    /// count everything twice.
    /// </summary>
    protected override void OnDestroyed()
    {
        ObjectCreator.OnNewObjectCreatedEvent -= OnObjectCreated;
        V3B.OnCharacterSpawnedEvent -= OnObjectCreated;
        CreateMultipleSprite.OnNewCharacterCreatedEvent -= OnObjectCreated;
        DIYSceneCoordinator.OnSceneCreatedEvent -= OnSceneCreated;
        BGPicker.OnBGCreatedEvent -= OnBGCreated;
        DIYObjectUploader.OnUploadEndedEvent -= OnObjectUploaded;
    }

    private void OnObjectCreated(SceneObject created)
    {
        // Objects without a DIYObject component are not counted.
        if (created.Get<DIYObject>() is { } diyObject) LogCreated(ParameterNameHelper.GetDiyObjectTypeName(diyObject.Type));
    }

    private void OnSceneCreated(string sceneName) => LogCreated(AnalyticsKeys.DIY_TYPE_SCENE_VALUE);

    private void OnBGCreated(Skin skin, DiyObjectType type) => LogCreated(ParameterNameHelper.GetDiyObjectTypeName(type));

    private void OnObjectUploaded(TransferResult result)
    {
        // A failure leaves the object's record in place, so a successful retry can still be
        // counted.
        if (result.IsError) return;
        if (CreateObjectUploadData.LastObjectUploadedData is { } upload)
        {
            // Cleared before the type is parsed, so that the next result can't count this object
            // again, even if its sub_type is unknown and nothing is logged. The scene's record
            // stays, and counts only if its id matches the one in the reply.
            CreateObjectUploadData.LastObjectUploadedData = null;
            if (Enum.TryParse<DiyObjectType>(upload.sub_type, out var type)) LogUploaded(ParameterNameHelper.GetDiyObjectTypeName(type));
        }
        else if (GenerateSceneUploadData.LastuploadedSceneData is { } scene && scene.scene_id == ReadId(result.Message))
            LogUploaded(AnalyticsKeys.DIY_TYPE_SCENE_VALUE);
    }

    /// <summary>Returns the id from the response to a scene or an object, which have different fields for it.</summary>
    private static string? ReadId(string response) =>
        JsonText.Read<SceneReceipt>(response) is { scene_id: { Length: > 0 } id }
            ? id : JsonText.Read<ObjectReceipt>(response)?.diy_object_id;

    private static void LogCreated(string type) => Log(AnalyticsKeys.DIY_OBJECT_CREATED_EVENT, type);

    private static void LogUploaded(string type) => Log(AnalyticsKeys.DIY_OBJECT_UPLOADED_EVENT, type);

    private static void Log(string eventName, string type) =>
        AnalyticsLogger.LogEvent(eventName, new AnalyticsLogger.Parameter(AnalyticsKeys.DIY_TYPE_PARAM, type));
}
