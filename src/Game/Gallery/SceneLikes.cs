using System.Text.Json;
using Backend;
using Backend.Records;
using Engine.Objects;
using Game.App.Storing;
using Game.Post;

namespace Game.Gallery;

/// <summary>
/// Tells the gallery which scenes the player likes, as soon as it can be told, also when its screen is closed meanwhile.
/// </summary>
public sealed class SceneLikes : Component
{
    private static SceneLikes? instance;

    private readonly Dictionary<string, bool> told = []; // for scenes about which something is being said: what the gallery knows

    /// <summary>The gallery didn't take a change, so it was undone.</summary>
    public static event Action? OnChanged;

    /// <summary>The player has changed her mind about a scene.</summary>
    /// <param name="count">How many hearts it has with hers.</param>
    /// <param name="wasLiked">What the gallery knows, if nothing is being said about the scene yet.</param>
    public static void Tell(APIData apiData, string scene, long count, bool wasLiked)
    {
        var likes = instance.Alive() ?? (instance = Open());
        if (likes.told.TryAdd(scene, wasLiked)) likes.StartRoutine(likes.Tell(apiData, scene, count));
    }

    private static SceneLikes Open()
    {
        var home = new SceneObject(nameof(SceneLikes));
        home.KeepAcrossScenes();
        return home.Add<SceneLikes>();
    }

    /// <summary>One request at a time, and only as long as something is left to say: two at once could arrive the wrong way round.</summary>
    private IEnumerator<Wait> Tell(APIData apiData, string scene, long count)
    {
        while (UploadedObjectLibrary.IsSceneLiked(scene) >= 0 is var wish && wish != told[scene])
        {
            var like = new LikeData { scene_id = scene, operation_type = wish ? OnlineGalleryConstants.LIKEDATA_ADD_OPERATION : OnlineGalleryConstants.LIKEDATA_REMOVE_OPERATION };
            var request = new WebRequest(apiData.LikeSceneAPI, apiData.AuthenticationCode, JsonSerializer.Serialize(like, Wire.Json));
            yield return request.Reply;
            if (request.Reply.Result!.IsSuccess) told[scene] = wish;
            else Undo(scene, count);
        }
        told.Remove(scene);
    }

    private void Undo(string scene, long count)
    {
        if (told[scene]) UploadedObjectLibrary.AddLikedScene(scene, count);
        else UploadedObjectLibrary.RemoveLikedScene(scene);
        OnChanged.Raise();
    }
}
