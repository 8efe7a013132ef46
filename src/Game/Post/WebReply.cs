using System.Text;

namespace Game.Post;

/// <summary>How a request ended.</summary>
/// <param name="Code">The answer's number; 0 if nobody answered.</param>
/// <param name="Error">What went wrong, for those who read logs.</param>
/// <param name="Gallery">Which gallery it was, if it said so.</param>
public sealed record WebReply(int Code, byte[] Body, string Error, string Gallery = "")
{
    private const int Success = 200;

    public bool IsSuccess => Code == Success;

    public string Text => Encoding.UTF8.GetString(Body);
}
