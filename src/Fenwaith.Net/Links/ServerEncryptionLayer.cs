using System.Collections.Concurrent;
using System.Net;
using System.Text;
using System.Threading.Tasks;
using LiteNetLib;

namespace Fenwaith.Net;

/// <summary>
/// The server's side of the encryption, for all clients. Stores nothing about a client until it has proved that it knows a user's secret.
/// </summary>
internal sealed class ServerEncryptionLayer : EncryptionLayer
{
    private const int MaxLookups = 512, MaxLookupsPerNetwork = 256, MillisecondsKept = 5000;
    private const string HostKey = "host key";

    /// <summary>Compares addresses by value, because the library's peers are also addresses but have different hash codes.</summary>
    private static readonly EqualityComparer<IPEndPoint> _sameAddress = EqualityComparer<IPEndPoint>.Create(
        equals: static (one, other) => one!.Port == other!.Port && one.Address.Equals(other.Address),
        getHashCode: static end => end.Address.GetHashCode() * 31 + end.Port);

    private readonly AddressProof _addressProof = new();
    private readonly ConcurrentDictionary<IPEndPoint, AuthenticatedClient> _clients = new(_sameAddress);

    /// <summary>
    /// Secret lookups in progress. Each network may only use some of the slots, so that a single machine can't lock everybody else out.
    /// </summary>
    private readonly HashSet<(IPAddress Machine, int Place)> _lookups = [];

    /// <summary>Clients that aren't connected yet or no longer are, oldest first. They are forgotten after a few seconds.</summary>
    private readonly Queue<(AuthenticatedClient Guest, long Since)> _unconnected = [];

    /// <summary>Limits attempts to guess the key of bot hosts. Players' secrets can't be guessed, so they don't need a limit.</summary>
    public GuessLimiter GuessLimiter { get; set; } = new(TimeProvider.System);

    /// <summary>Looks up the secret of a login; see <see cref="ILink.FindSecret"/>.</summary>
    public Func<string, ValueTask<byte[]?>> FindSecret { get; set; } = static _ => ValueTask.FromResult<byte[]?>([]);

    /// <summary>Marks a client as connected, once the library has opened its connection.</summary>
    /// <returns>The client; null if connecting took so long that it has already been forgotten.</returns>
    public AuthenticatedClient? OnConnected(IPEndPoint address)
    {
        lock (_unconnected)
        {
            if (_clients.TryGetValue(address, out var guest)) guest.IsConnected = true;
            return guest;
        }
    }

    /// <summary>Marks a client as disconnected. It is kept for a few seconds, because its last messages may still be in transit.</summary>
    public void OnDisconnected(AuthenticatedClient guest)
    {
        lock (_unconnected)
        {
            guest.IsConnected = false;
            AddUnconnectedClient(guest);
        }
    }

    public override void ProcessOutBoundPacket(ref IPEndPoint to, ref byte[] data, ref int offset, ref int length)
    {
        var isBare = data[offset] == Handshake.UnconnectedMark && data[offset + 1] == (byte)Handshake.Step.Legacy;
        if (isBare) (offset, length) = (offset + 2, length - 2);
        else base.ProcessOutBoundPacket(ref to, ref data, ref offset, ref length);
    }

    protected override LinkCipher? FindCipher(IPEndPoint end) =>
        end is LiteNetPeer { Tag: LinkConnection { Client: { IsConnected: true } guest } }
            ? guest.Cipher
            : _clients.GetValueOrDefault(end)?.Cipher;

    protected override void OnUnknownDatagram(IPEndPoint from, byte[] datagram, int length)
    {
        if (LegacyClients.Answer(datagram, length) is { } answer) SendUnconnected(from, [(byte)Handshake.Step.Legacy, .. answer]);
    }

    protected override void OnHandshake(IPEndPoint from, ReadOnlySpan<byte> greeting)
    {
        // Ignore handshake messages from the address of a connected client, because they may be forged.
        var known = _clients.GetValueOrDefault(from);
        if (known is { IsConnected: true }) return;
        var step = (Handshake.Step)greeting[1];
        var isHello = step == Handshake.Step.Hello
            && greeting.Length is > Handshake.UserStart and <= Handshake.UserStart + Wire.MaxNameBytes;
        var isKnock = step == Handshake.Step.Knock && greeting.Length > Handshake.Knock.Length;
        if (!isHello && !isKnock) return;

        var isProven = isHello && _addressProof.Verify(from, greeting[Handshake.Start..Handshake.KeyStart]);
        if (!isProven) SendUnconnected(from, Handshake.CreateProof(_addressProof.Create(from)));
        else if (known != null && known.MatchesHello(greeting))
            SendUnconnected(from, known.Answer); // the first answer was lost
        else BeginLookup(new(from.Address, from.Port), greeting.ToArray());
    }

    private void BeginLookup(IPEndPoint from, byte[] hello)
    {
        var place = (GuessLimiter.GetNetwork(from.Address), from.Port % MaxLookupsPerNetwork);
        lock (_lookups)
        {
            if (_lookups.Count == MaxLookups || !_lookups.Add(place)) return;
        }
        Task.Run(() => Authenticate(from, hello, place));
    }

    /// <param name="place">The entry of this lookup in <see cref="_lookups"/>.</param>
    private async Task Authenticate(IPEndPoint from, byte[] hello, (IPAddress Machine, int Place) place)
    {
        try
        {
            var user = Encoding.UTF8.GetString(hello.AsSpan(Handshake.UserStart));
            var isHost = SignIn.IsHost(user);
            var mayTry = !isHost || GuessLimiter.MayTry(HostKey, from.Address);
            var secret = mayTry ? await FindSecret(user) : null;
            if (secret != null && Handshake.VerifyHello(hello, secret))
            {
                if (isHost) GuessLimiter.Reset(HostKey, from.Address);
                Admit(from, hello, secret);
            }
            else SendUnconnected(from, [(byte)Handshake.Step.Refusal, .. hello.AsSpan(Handshake.KeyStart, EphemeralKey.Length)]);
        }
        finally
        {
            lock (_lookups) _lookups.Remove(place);
        }
    }

    private void Admit(IPEndPoint from, byte[] hello, byte[] secret)
    {
        var (theirs, user) = (hello[Handshake.KeyStart..Handshake.CodeStart], hello[Handshake.UserStart..]);
        using var own = new EphemeralKey();
        if (own.DeriveSharedSecret(theirs) is not { } found) return;
        var keys = Handshake.Keys(secret, found, [.. theirs, .. own.PublicKey], user);
        var guest = new AuthenticatedClient(from, user, theirs)
        {
            Answer = [(byte)Handshake.Step.Answer, .. own.PublicKey, .. keys.AsSpan(2 * LinkCipher.KeyBytes)],
            Cipher = new(
                sendingKey: keys.AsSpan(LinkCipher.KeyBytes, LinkCipher.KeyBytes),
                receivingKey: keys.AsSpan(0, LinkCipher.KeyBytes)),
        };
        lock (_unconnected)
        {
            // If the same hello arrived twice at once, keep the first answer, because the client uses that one.
            if (_clients.GetValueOrDefault(from) is { } known && (known.IsConnected || known.MatchesHello(hello)))
                return;
            _clients[from] = guest;
            AddUnconnectedClient(guest);
        }
        SendUnconnected(from, guest.Answer);
    }

    private void AddUnconnectedClient(AuthenticatedClient guest)
    {
        var now = Environment.TickCount64;
        _unconnected.Enqueue((guest, guest.UnconnectedSince = now));
        while (_unconnected.TryPeek(out var oldest) && now >= oldest.Since + MillisecondsKept)
        {
            _unconnected.Dequeue();
            var hasStayedAway = !oldest.Guest.IsConnected && oldest.Guest.UnconnectedSince == oldest.Since;
            if (hasStayedAway) _clients.TryRemove(new(oldest.Guest.Address, oldest.Guest));
        }
    }
}
