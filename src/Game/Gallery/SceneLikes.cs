using System.Text.Json;
using Backend;
using Backend.Records;
using Engine.Objects;
using Game.Gallery.Requests;

namespace Game.Gallery;

/// <summary>
/// Gives hearts to scenes and takes them back. The child sees that at once; the gallery hears of it as soon as it can, also when its screen is closed meanwhile.
/// </summary>
public sealed class SceneLikes : Component
{
    private static SceneLikes? instance;

    private readonly Dictionary<string, bool> told = []; // for scenes about which something is being said: what the gallery knows

    /// <summary>Some heart has changed.</summary>
    public static event Action? OnChanged;

    /// <param name="count">How many hearts the scene has with this one.</param>
    public static void Toggle(APIData apiData, string scene, long count)
    {
        var likes = instance.Alive() ?? (instance = Open());
        var wasLiked = UploadedObjectLibrary.IsSceneLiked(scene) >= 0;
        Set(scene, !wasLiked, count);
        if (likes.told.TryAdd(scene, wasLiked)) likes.StartRoutine(likes.Tell(apiData, scene, count));
    }

    private static SceneLikes Open()
    {
        var home = new SceneObject(nameof(SceneLikes));
        home.KeepAcrossScenes();
        return home.Add<SceneLikes>();
    }

    private static void Set(string scene, bool isLiked, long count)
    {
        if (isLiked) UploadedObjectLibrary.AddLikedScene(scene, count);
        else UploadedObjectLibrary.RemoveLikedScene(scene);
        OnChanged.Raise();
    }

    /// <summary>One request at a time, and only as long as something is left to say: two at once could arrive the wrong way round.</summary>
    private IEnumerator<Wait> Tell(APIData apiData, string scene, long count)
    {
        while (UploadedObjectLibrary.IsSceneLiked(scene) >= 0 is var wish && wish != told[scene])
        {
            var like = new SceneLike { scene_id = scene, operation_type = wish ? OnlineGalleryConstants.LIKEDATA_ADD_OPERATION : OnlineGalleryConstants.LIKEDATA_REMOVE_OPERATION };
            var request = new WebRequest(apiData.LikeSceneAPI, apiData.AuthenticationCode, JsonSerializer.Serialize(like, Wire.Json));
            yield return request.Reply;
            if (request.Reply.Result!.IsSuccess) told[scene] = wish;
            else Set(scene, told[scene], count);
        }
        told.Remove(scene);
    }
}
