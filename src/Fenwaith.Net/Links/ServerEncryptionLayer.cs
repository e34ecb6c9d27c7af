using LiteNetLib;

namespace Fenwaith.Net;

/// <summary>The server's side of the encryption. Stores nothing about a client until it has proved that it knows a secret.</summary>
internal sealed class ServerEncryptionLayer : EncryptionLayer
{
    private const int MaxLookups = 512, MaxLookupsPerNetwork = 256;
    private const string HostKeySubject = "host key";

    private readonly AddressProof _addressProof = new();
    private readonly AuthenticatedClients _clients = new();

    /// <summary>
    /// The lookups of secrets that are in progress. Each network has a limited number of slots, so that a single machine can't lock
    /// everybody else out. A client's port decides which slot it uses. If that is taken, the client tries again a moment later.
    /// </summary>
    private readonly HashSet<(IPAddress Network, int Slot)> _activeLookups = [];

    /// <summary>Limits attempts to guess the key of bot hosts. Players' secrets can't be guessed, so they don't need a limit.</summary>
    public GuessLimiter GuessLimiter { get; set; } = new(TimeProvider.System);

    /// <summary>Looks up the secret of a login; see <see cref="ILink.FindSecret"/>.</summary>
    public Func<string, ValueTask<byte[]?>> FindSecret { get; set; } = static _ => ValueTask.FromResult<byte[]?>([]);

    /// <summary>Marks a client as connected, once the library has opened its connection.</summary>
    /// <returns>The client; null if connecting took so long that it has already been forgotten.</returns>
    public AuthenticatedClient? OnConnected(IPEndPoint address) => _clients.MarkConnected(address);

    /// <summary>Marks a client as disconnected. It is kept for a few seconds, because its last messages may still be in transit.</summary>
    public void OnDisconnected(AuthenticatedClient client) => _clients.MarkDisconnected(client);

    public override void ProcessOutBoundPacket(ref IPEndPoint receiver, ref byte[] data, ref int offset, ref int length)
    {
        var isLegacyReply = data[offset] == Handshake.MessageMark && data[offset + 1] == (byte)Handshake.Step.Legacy;
        if (!isLegacyReply)
        {
            base.ProcessOutBoundPacket(ref receiver, ref data, ref offset, ref length);
            return;
        }
        // Clients of the previous version expect the reply without the mark and the step of a handshake message.
        offset += Handshake.ContentOffset;
        length -= Handshake.ContentOffset;
    }

    protected override DatagramCipher? FindCipher(IPEndPoint endpoint) =>
        endpoint is LiteNetPeer { Tag: PeerConnection { Client: { IsConnected: true } client } }
            ? client.Cipher
            : _clients.Find(endpoint)?.Cipher;

    protected override void OnUnknownDatagram(IPEndPoint sender, byte[] datagram, int length)
    {
        if (LegacyClients.CreateReply(datagram, length) is { } reply)
            SendHandshakeMessage(sender, Handshake.CreateMessage(Handshake.Step.Legacy, reply));
    }

    protected override void OnHandshake(IPEndPoint sender, Handshake.Step step, ReadOnlySpan<byte> content)
    {
        // Ignore handshake messages from the address of a connected client, because they may be forged.
        var knownClient = _clients.Find(sender);
        if (knownClient is { IsConnected: true }) return;
        if (step == Handshake.Step.ProofRequest && content.Length >= AddressProof.Length) SendAddressProof(sender);
        else if (step == Handshake.Step.Hello) OnHello(sender, content, knownClient);
    }

    private void SendAddressProof(IPEndPoint sender) =>
        SendHandshakeMessage(sender, Handshake.CreateMessage(Handshake.Step.Proof, _addressProof.CreateProof(sender)));

    /// <param name="knownClient">The client that the server has already admitted from this address.</param>
    private void OnHello(IPEndPoint sender, ReadOnlySpan<byte> content, AuthenticatedClient? knownClient)
    {
        var hello = new Hello(content);
        if (!hello.HasValidLength) return;
        if (!_addressProof.Verify(sender, hello.Proof)) SendAddressProof(sender);
        else if (knownClient?.MatchesHello(hello) == true)
            SendHandshakeMessage(sender, knownClient.HandshakeReply); // the client may have missed the reply, so repeat it
        else BeginLookup(new(sender.Address, sender.Port), content.ToArray()); // copies, because the library reuses both objects
    }

    private void BeginLookup(IPEndPoint sender, byte[] helloContent)
    {
        var slot = (GuessLimiter.GetNetwork(sender.Address), sender.Port % MaxLookupsPerNetwork);
        lock (_activeLookups)
        {
            if (_activeLookups.Count == MaxLookups || !_activeLookups.Add(slot)) return;
        }
        Task.Run(() => Authenticate(sender, helloContent, slot));
    }

    /// <param name="slot">The entry of this lookup in <see cref="_activeLookups"/>.</param>
    private async Task Authenticate(IPEndPoint sender, byte[] helloContent, (IPAddress Network, int Slot) slot)
    {
        try
        {
            var login = Encoding.UTF8.GetString(new Hello(helloContent).Login);
            var isHost = SignIn.IsBotHost(login);
            var mayTry = !isHost || GuessLimiter.TryStartAttempt(HostKeySubject, sender.Address);
            var secret = mayTry ? await FindSecret(login) : null;
            var hello = new Hello(helloContent); // a span, which can't be kept while waiting for the secret
            if (secret == null || !hello.HasValidCode(secret))
            {
                SendHandshakeMessage(sender, Handshake.CreateMessage(Handshake.Step.Refusal, hello.PublicKey));
                return;
            }
            if (isHost) GuessLimiter.Reset(HostKeySubject, sender.Address);
            AdmitClient(sender, hello, secret);
        }
        finally
        {
            lock (_activeLookups) _activeLookups.Remove(slot);
        }
    }

    private void AdmitClient(IPEndPoint sender, Hello hello, byte[] secret)
    {
        using var serverKey = new EphemeralKey();
        if (serverKey.DeriveSharedSecret(hello.PublicKey) is not { } sharedSecret) return;
        var keys = Handshake.DeriveKeys(secret, sharedSecret, [.. hello.PublicKey, .. serverKey.PublicKey], hello.Login);
        var client = new AuthenticatedClient(sender, login: hello.Login.ToArray(), publicKey: hello.PublicKey.ToArray())
        {
            HandshakeReply = Handshake.CreateMessage(Handshake.Step.Answer, [.. serverKey.PublicKey, .. keys.ServerCode]),
            Cipher = new(sendingKey: keys.ServerKey, receivingKey: keys.ClientKey),
        };
        if (_clients.TryAdd(client, hello)) SendHandshakeMessage(sender, client.HandshakeReply);
    }
}
