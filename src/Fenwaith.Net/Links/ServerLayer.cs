using System.Collections.Concurrent;
using System.Net;
using System.Text;
using System.Threading.Tasks;
using LiteNetLib;

namespace Fenwaith.Net;

/// <summary>
/// The server's side of the encryption, for all clients. It stores nothing for a client that hasn't proved to have a user's secret.
/// </summary>
internal sealed class ServerLayer : SealedLayer
{
    private const int MostAsked = 512, MostAskedByOne = 256, MillisecondsKept = 5000;
    private const string HostKey = "host key";

    /// <summary>Compares addresses by value. The library's peers are addresses too, but have other hash codes.</summary>
    private static readonly EqualityComparer<IPEndPoint> _sameAddress = EqualityComparer<IPEndPoint>.Create(
        equals: static (one, other) => one!.Port == other!.Port && one.Address.Equals(other.Address),
        getHashCode: static end => end.Address.GetHashCode() * 31 + end.Port);

    private readonly AddressProof _proof = new();
    private readonly ConcurrentDictionary<IPEndPoint, Guest> _guests = new(_sameAddress);

    /// <summary>
    /// The lookups of secrets that are in progress. Each network address can use only some of the places, so that a single machine can't
    /// keep all others out.
    /// </summary>
    private readonly HashSet<(IPAddress Machine, int Place)> _asked = [];

    /// <summary>Clients that aren't connected, not yet or not any more, in the order in which they are forgotten.</summary>
    private readonly Queue<(Guest Guest, long Since)> _waiting = [];

    /// <summary>
    /// Limits how often somebody can guess the key of bot hosts. Players' secrets can't be guessed, so they have no limit.
    /// </summary>
    public Tries Tries { get; set; } = new(TimeProvider.System);

    /// <summary>See <see cref="ILink.SecretOf"/>.</summary>
    public Func<string, ValueTask<byte[]?>> SecretOf { get; set; } = static _ => ValueTask.FromResult<byte[]?>([]);

    /// <summary>Notes that the library has opened a connection.</summary>
    /// <returns>Null when that took so long that the client has just been forgotten.</returns>
    public Guest? Enter(IPEndPoint address)
    {
        lock (_waiting)
        {
            if (_guests.TryGetValue(address, out var guest)) guest.IsHere = true;
            return guest;
        }
    }

    /// <summary>
    /// Notes that the connection has ended. The client is kept a little longer, because the last messages may still be on their way.
    /// </summary>
    public void Leave(Guest guest)
    {
        lock (_waiting)
        {
            guest.IsHere = false;
            Wait(guest);
        }
    }

    public override void ProcessOutBoundPacket(ref IPEndPoint to, ref byte[] data, ref int offset, ref int length)
    {
        var isBare = data[offset] == Greeting.Mark && data[offset + 1] == (byte)Greeting.Step.Bare;
        if (isBare) (offset, length) = (offset + 2, length - 2);
        else base.ProcessOutBoundPacket(ref to, ref data, ref offset, ref length);
    }

    protected override Seal? SealOf(IPEndPoint end) => end is LiteNetPeer { Tag: Line { Guest: { IsHere: true } guest } }
        ? guest.Seal
        : _guests.GetValueOrDefault(end)?.Seal;

    protected override void HearStranger(IPEndPoint from, byte[] datagram, int length)
    {
        if (FormerGames.Answer(datagram, length) is { } answer) Say(from, [(byte)Greeting.Step.Bare, .. answer]);
    }

    protected override void Hear(IPEndPoint from, ReadOnlySpan<byte> greeting)
    {
        // A handshake message that claims to come from a connected client changes nothing.
        var known = _guests.GetValueOrDefault(from);
        if (known is { IsHere: true }) return;
        var step = (Greeting.Step)greeting[1];
        var isHello = step == Greeting.Step.Hello && greeting.Length is > Greeting.UserStart and <= Greeting.UserStart + Wire.NameBytes;
        var isKnock = step == Greeting.Step.Knock && greeting.Length > Greeting.Knock.Length;
        if (!isHello && !isKnock) return;

        var isProven = isHello && _proof.Holds(from, greeting[Greeting.Start..Greeting.KeyStart]);
        if (!isProven) Say(from, Greeting.Proof(_proof.For(from)));
        else if (known != null && known.HasSaid(greeting)) Say(from, known.Answer); // the first answer was lost
        else Ask(new(from.Address, from.Port), greeting.ToArray());
    }

    private void Ask(IPEndPoint from, byte[] hello)
    {
        var place = (Tries.HouseOf(from.Address), from.Port % MostAskedByOne);
        lock (_asked)
        {
            if (_asked.Count == MostAsked || !_asked.Add(place)) return;
        }
        Task.Run(() => Answer(from, hello, place));
    }

    /// <param name="place">The entry of this lookup in <see cref="_asked"/>.</param>
    private async Task Answer(IPEndPoint from, byte[] hello, (IPAddress Machine, int Place) place)
    {
        try
        {
            var user = Encoding.UTF8.GetString(hello.AsSpan(Greeting.UserStart));
            var isHost = SignIn.IsHost(user);
            var mayTry = !isHost || Tries.MayTry(HostKey, from.Address);
            var secret = mayTry ? await SecretOf(user) : null;
            if (secret != null && Greeting.Holds(hello, secret))
            {
                if (isHost) Tries.Forgive(HostKey, from.Address);
                Admit(from, hello, secret);
            }
            else Say(from, [(byte)Greeting.Step.Refusal, .. hello.AsSpan(Greeting.KeyStart, OneTimeKey.Length)]);
        }
        finally
        {
            lock (_asked) _asked.Remove(place);
        }
    }

    private void Admit(IPEndPoint from, byte[] hello, byte[] secret)
    {
        var (theirs, user) = (hello[Greeting.KeyStart..Greeting.CodeStart], hello[Greeting.UserStart..]);
        using var own = new OneTimeKey();
        if (own.Find(theirs) is not { } found) return;
        var keys = Greeting.Keys(secret, found, [.. theirs, .. own.Told], user);
        var guest = new Guest(from, user, theirs)
        {
            Answer = [(byte)Greeting.Step.Answer, .. own.Told, .. keys.AsSpan(2 * Seal.KeyBytes)],
            Seal = new(sendingKey: keys.AsSpan(Seal.KeyBytes, Seal.KeyBytes), receivingKey: keys.AsSpan(0, Seal.KeyBytes)),
        };
        lock (_waiting)
        {
            // The same hello may have arrived twice at the same moment, and the client uses the first answer.
            if (_guests.GetValueOrDefault(from) is { } known && (known.IsHere || known.HasSaid(hello))) return;
            _guests[from] = guest;
            Wait(guest);
        }
        Say(from, guest.Answer);
    }

    private void Wait(Guest guest)
    {
        var now = Environment.TickCount64;
        _waiting.Enqueue((guest, guest.Since = now));
        while (_waiting.TryPeek(out var oldest) && now >= oldest.Since + MillisecondsKept)
        {
            _waiting.Dequeue();
            var hasStayedAway = !oldest.Guest.IsHere && oldest.Guest.Since == oldest.Since;
            if (hasStayedAway) _guests.TryRemove(new(oldest.Guest.Address, oldest.Guest));
        }
    }
}
