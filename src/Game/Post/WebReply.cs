using System.Text;
using Backend;
using Backend.Records;

namespace Game.Post;

/// <summary>How a request ended.</summary>
/// <param name="Code">The answer's number; 0 if nobody answered.</param>
/// <param name="Error">What went wrong, for those who read logs.</param>
/// <param name="Gallery">Which gallery it was, if it said so.</param>
/// <param name="Missing">Of the ids that it was asked about, those that it never had.</param>
public sealed record WebReply(int Code, byte[] Body, string Error, string Gallery = "", string Missing = "")
{
    private const int Success = 200;
    private const int LongestRefusal = 1000; // whatever is there is longer

    public bool IsSuccess => Code == Success;

    /// <summary>The gallery is there, and what was asked for isn't: somebody has thrown it out.</summary>
    public bool IsGone => IsSuccess && Body.Length < LongestRefusal && JsonText.Read<Answer<object>>(Text) is { status: Wire.Fail };

    /// <summary>The gallery itself has said all that it has to say: asked again, it would say the same.</summary>
    public bool IsFinal => IsGone || (IsSuccess && Gallery != "");

    public string Text => Encoding.UTF8.GetString(Body);
}
