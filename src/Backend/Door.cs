using System.Collections.Concurrent;
using System.Net;
using System.Security.Cryptography;
using System.Text;
using System.Threading.RateLimiting;
using Microsoft.AspNetCore.Http;

namespace Backend;

/// <summary>
/// Lets in who knows the group's code word. The authorization of a game is that word, followed by a secret that each installation makes for itself.
/// Newcomers from one machine are looked at one after the other, and a wrong word holds up the next one. That slows down whoever tries a dictionary, and nobody at another machine, or who has been here before.
/// Only so many may wait: as long as a gift isn't read, nobody notices that whoever brought it has hung up.
/// </summary>
internal sealed class Door(string code)
{
    private const int ShortestSecret = 16;
    private const int LongestHeader = 200;
    private const int LongestQueue = 300; // a whole school may come in at once, through one proxy

    private static readonly TimeSpan ThinkingTime = TimeSpan.FromSeconds(1);

    private readonly ConcurrentDictionary<string, string> visitors = new();
    private readonly ConcurrencyLimiter[] queues = // by the last byte of an address: in one network it tells machines apart
        [.. Enumerable.Range(0, 256).Select(static _ => new ConcurrencyLimiter(new() { PermitLimit = 1, QueueLimit = LongestQueue }))];

    /// <summary>There is no code word.</summary>
    public bool IsOpen => code == "";

    /// <summary>
    /// Tells visitors apart and stands beside all that they gave. It can't be turned back into the secret, so who copies the database can't speak for anybody.
    /// Null if the code word is missing or wrong.
    /// </summary>
    /// <param name="machine">Where the request comes from.</param>
    /// <exception cref="BadHttpRequestException">Too many wait there already.</exception>
    public async Task<string?> Recognise(string authorization, IPAddress? machine, CancellationToken cancel)
    {
        if (authorization == "" || IsOpen) return Judge(authorization);
        if (visitors.TryGetValue(authorization, out var known)) return known;
        using var turn = await queues[machine?.GetAddressBytes()[^1] ?? 0].AcquireAsync(cancellationToken: cancel);
        if (!turn.IsAcquired) throw new BadHttpRequestException("Too many wait at the door", StatusCodes.Status429TooManyRequests);
        if (Judge(authorization) is { } visitor) return visitors[authorization] = visitor;
        await Task.Delay(ThinkingTime, CancellationToken.None); // also if whoever guessed has hung up
        return null;
    }

    private string? Judge(string authorization)
    {
        if (authorization.Length > LongestHeader || authorization.Length < code.Length + ShortestSecret) return null;
        var said = Encoding.UTF8.GetBytes(authorization[..code.Length]);
        if (!CryptographicOperations.FixedTimeEquals(said, Encoding.UTF8.GetBytes(code))) return null;
        return Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(authorization[code.Length..])));
    }
}
