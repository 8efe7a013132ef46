using System.Collections.Concurrent;
using System.Net;
using System.Security.Cryptography;
using System.Text;
using System.Threading.RateLimiting;
using Microsoft.AspNetCore.Http;

namespace Backend;

/// <summary>
/// Checks the authorization of requests: the group's code word, followed by a secret that each installation generates.
/// Unknown clients of one machine are checked one after the other, and a wrong code word delays the next one.
/// That slows down guessing, but neither known clients nor other machines.
/// The queue is limited because a client that disconnects isn't noticed until its upload is read.
/// </summary>
internal sealed class Door(string code)
{
    private const int ShortestSecret = 16;
    private const int LongestHeader = 200;
    private const int LongestQueue = 300; // a whole school may connect at once, through one proxy

    private static readonly TimeSpan ThinkingTime = TimeSpan.FromSeconds(1);

    private readonly ConcurrentDictionary<string, string> visitors = new();
    private readonly ConcurrencyLimiter[] queues = // by the last byte of the address, which distinguishes the machines of one network
        [.. Enumerable.Range(0, 256).Select(static _ => new ConcurrencyLimiter(new() { PermitLimit = 1, QueueLimit = LongestQueue }))];

    /// <summary>Whether the gallery has no code word.</summary>
    public bool IsOpen => code == "";

    /// <summary>
    /// Returns the client's id, which is stored with its uploads, or null if the code word is missing or wrong.
    /// The id is a hash of the client's secret, so a copy of the database doesn't allow anybody to impersonate a client.
    /// </summary>
    /// <param name="machine">The address that the request comes from.</param>
    /// <exception cref="BadHttpRequestException">Too many unknown clients are waiting already.</exception>
    public async Task<string?> Recognise(string authorization, IPAddress? machine, CancellationToken cancel)
    {
        if (authorization == "" || IsOpen) return Judge(authorization);
        if (visitors.TryGetValue(authorization, out var known)) return known;
        using var turn = await queues[machine?.GetAddressBytes()[^1] ?? 0].AcquireAsync(cancellationToken: cancel);
        if (!turn.IsAcquired) throw new BadHttpRequestException("Too many wait at the door", StatusCodes.Status429TooManyRequests);
        if (Judge(authorization) is { } visitor) return visitors[authorization] = visitor;
        await Task.Delay(ThinkingTime, CancellationToken.None); // even if the client has disconnected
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
