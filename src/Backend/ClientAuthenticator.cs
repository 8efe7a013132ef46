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
/// This slows down guessing the code word, but doesn't delay known clients or other machines.
/// The queue is limited, because the server doesn't notice that a client has disconnected until it reads its request.
/// </summary>
internal sealed class ClientAuthenticator(string code)
{
    private const int MinSecretLength = 16;
    private const int MaxHeaderLength = 200;
    private const int MaxQueueLength = 300; // a whole school may connect at once, through one proxy

    private static readonly TimeSpan WrongCodeDelay = TimeSpan.FromSeconds(1);

    private readonly ConcurrentDictionary<string, string> knownClients = new();
    private readonly ConcurrencyLimiter[] queues = // by the last byte of the address, which distinguishes the machines of one network
        [.. Enumerable.Range(0, 256).Select(static _ => new ConcurrencyLimiter(new() { PermitLimit = 1, QueueLimit = MaxQueueLength }))];

    /// <summary>Whether the gallery has no code word.</summary>
    public bool HasNoCode => code == "";

    /// <summary>
    /// Returns the client's id, which is stored with its uploads, or null if the code word is missing or wrong.
    /// The id is a hash of the client's secret, so a copy of the database doesn't allow anybody to impersonate a client.
    /// </summary>
    /// <param name="clientAddress">The address that the request comes from.</param>
    /// <exception cref="BadHttpRequestException">Too many unknown clients are waiting already.</exception>
    public async Task<string?> Authenticate(string authorization, IPAddress? clientAddress, CancellationToken cancel)
    {
        if (authorization == "" || HasNoCode) return CheckAuthorization(authorization);
        if (knownClients.TryGetValue(authorization, out var known)) return known;
        using var lease = await queues[clientAddress?.GetAddressBytes()[^1] ?? 0].AcquireAsync(cancellationToken: cancel);
        if (!lease.IsAcquired) throw new BadHttpRequestException("Too many new clients are waiting", StatusCodes.Status429TooManyRequests);
        if (CheckAuthorization(authorization) is { } clientId) return knownClients[authorization] = clientId;
        await Task.Delay(WrongCodeDelay, CancellationToken.None); // even if the client has disconnected
        return null;
    }

    private string? CheckAuthorization(string authorization)
    {
        if (authorization.Length > MaxHeaderLength || authorization.Length < code.Length + MinSecretLength) return null;
        var sentCode = Encoding.UTF8.GetBytes(authorization[..code.Length]);
        if (!CryptographicOperations.FixedTimeEquals(sentCode, Encoding.UTF8.GetBytes(code))) return null;
        return Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(authorization[code.Length..])));
    }
}
