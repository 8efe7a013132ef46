/*
 * Builds each request address by joining a base, chosen by the live build flag, to a path. The
 * addresses are put together anew at each read, so they follow the flag and the fields as they are
 * at that moment.
 */
using Engine.Objects;
using Game.App.Services;

namespace Game.GalleryClient;

/// <summary>The gallery's addresses. <see cref="GalleryHost"/> resolves those that begin with <see cref="GalleryHost.Scheme"/>.</summary>
public sealed class APIData : Asset
{
    [Setup] private LiveBuildFlag liveBuildFlag = null!;
    /// <summary>
    /// Both bases start out as the same scheme, so the flag makes no difference until one of them
    /// is set to something else.
    /// </summary>
    [Setup] private string devUrl = GalleryHost.Scheme;
    [Setup] private string prodUrl = GalleryHost.Scheme;
    [Setup] private string uploadObjectAPI = "give-object";
    [Setup] private string downloadObjectAPI = "object";
    [Setup] private string browseObjectAPI = "objects";
    [Setup] private string uploadSceneAPI = "give-scene";
    [Setup] private string downloadSceneAPI = "scene";
    [Setup] private string browseSceneAPI = "scenes";
    [Setup] private string likeSceneAPI = "like";
    [Setup] private string updateSceneDownloadCounterAPI = "fetched";
    [Setup] private string fetchSceneScreenshotsAPI = "screenshots";
    [Setup] private string getImageBySubTypeAPI = "objects";

    /// <summary>
    /// The paths are appended without a separator, so a base has to end with the one it needs: a
    /// base ending in "/" gives "/like", one without it runs straight into "like".
    /// </summary>
    public string BaseUrl => liveBuildFlag.IsLiveBuild ? prodUrl : devUrl;

    public string UploadObjectAPI => BaseUrl + uploadObjectAPI;

    public string DownloadObjectAPI => BaseUrl + downloadObjectAPI;

    public string BrowseObjectAPI => BaseUrl + browseObjectAPI;

    public string UploadSceneAPI => BaseUrl + uploadSceneAPI;

    public string DownloadSceneAPI => BaseUrl + downloadSceneAPI;

    public string BrowseSceneAPI => BaseUrl + browseSceneAPI;

    public string LikeSceneAPI => BaseUrl + likeSceneAPI;

    public string UpdateSceneDownloadCounterAPI => BaseUrl + updateSceneDownloadCounterAPI;

    /// <summary>
    /// SceneScreenshots appends a slash and the scene's id to this.
    /// </summary>
    public string FetchSceneScreenshotsAPI => BaseUrl + fetchSceneScreenshotsAPI;

    public string GetImageBySubTypeAPI => BaseUrl + getImageBySubTypeAPI;

    /// <summary>The authorization of requests. Never write it to a log.</summary>
    public string AuthenticationCode => GalleryHost.Authorization;
}
