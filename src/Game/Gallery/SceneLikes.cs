using System.Text.Json;
using Backend;
using Backend.Records;
using Engine.Objects;
using Game.App.Storing;
using Game.GalleryClient;

namespace Game.Gallery;

/// <summary>Sends the player's likes to the gallery, even if its page is closed meanwhile.</summary>
public sealed class SceneLikes : Component
{
    private static SceneLikes? instance;

    // By scenes with a running request: whether the gallery knows that the player likes the scene.
    private readonly Dictionary<string, bool> stateInGallery = [];

    /// <summary>Raised when a like was undone because the request has failed.</summary>
    public static event Action? OnChanged;

    /// <summary>Sends whether the player likes a scene. Call it when that has changed.</summary>
    /// <param name="count">The scene's number of likes, including the player's.</param>
    /// <param name="wasLiked">What the gallery knows. Ignored while a request for this scene is running.</param>
    public static void SendLike(APIData apiData, string scene, long count, bool wasLiked)
    {
        var likes = instance.Alive() ?? (instance = Open());
        if (likes.stateInGallery.TryAdd(scene, wasLiked)) likes.StartRoutine(likes.SendLike(apiData, scene, count));
    }

    private static SceneLikes Open()
    {
        var sceneObject = new SceneObject(nameof(SceneLikes));
        sceneObject.KeepAcrossScenes();
        return sceneObject.Add<SceneLikes>();
    }

    /// <summary>
    /// Sends one request at a time, until the gallery knows the latest state: two at once could arrive in the wrong order.
    /// </summary>
    private IEnumerator<Wait> SendLike(APIData apiData, string scene, long count)
    {
        bool isLiked;
        while ((isLiked = UploadedObjectLibrary.IsSceneLiked(scene) >= 0) != stateInGallery[scene])
        {
            var operation = isLiked ? OnlineGalleryConstants.LIKEDATA_ADD_OPERATION : OnlineGalleryConstants.LIKEDATA_REMOVE_OPERATION;
            var like = new LikeData { scene_id = scene, operation_type = operation };
            var request = new WebRequest(
                apiData.LikeSceneAPI, apiData.AuthenticationCode, JsonSerializer.Serialize(like, GalleryProtocol.Json));
            yield return request.Reply;
            if (request.Reply.Result!.IsSuccess) stateInGallery[scene] = isLiked;
            else Undo(scene, count);
        }
        stateInGallery.Remove(scene);
    }

    private void Undo(string scene, long count)
    {
        if (stateInGallery[scene]) UploadedObjectLibrary.AddLikedScene(scene, count);
        else UploadedObjectLibrary.RemoveLikedScene(scene);
        OnChanged.Raise();
    }
}
