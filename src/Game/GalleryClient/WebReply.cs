using System.Text;
using Backend;
using Backend.Records;

namespace Game.GalleryClient;

/// <summary>The result of a request.</summary>
/// <param name="Code">The HTTP status; 0 if there was no response.</param>
/// <param name="Error">The reason of a failure, for logs.</param>
/// <param name="GalleryIdentity">The gallery's identity; empty if the response didn't come from a gallery.</param>
/// <param name="MissingIds">Those of the ids in the request that the gallery has never stored, separated by commas.</param>
public sealed record WebReply(int Code, byte[] Body, string Error, string GalleryIdentity = "", string MissingIds = "")
{
    private const int Success = 200;
    private const int MaxFailureLength = 1000; // bytes; a response with an actual object is longer

    public bool IsSuccess => Code == Success;

    /// <summary>Whether the gallery has answered that it no longer has what was asked for.</summary>
    public bool IsGone =>
        IsSuccess && Body.Length < MaxFailureLength && JsonText.Read<Response<object>>(Text) is { status: GalleryProtocol.Fail };

    /// <summary>Whether the response came from the gallery itself, so that trying again would give the same.</summary>
    public bool IsFinal => IsGone || (IsSuccess && GalleryIdentity != "");

    public string Text => Encoding.UTF8.GetString(Body);
}
