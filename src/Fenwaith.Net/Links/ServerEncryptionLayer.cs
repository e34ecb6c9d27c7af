using LiteNetLib;

namespace Fenwaith.Net;

/// <summary>The server's side of the encryption.</summary>
/// <remarks>
/// It stores nothing about a client until the client has proved that it knows a user's secret. See
/// <see cref="Handshake.Step"/> for the messages with which a client does that, in order.
/// </remarks>
internal sealed class ServerEncryptionLayer : EncryptionLayer
{
    private readonly AddressProof _addressProof = new();
    private readonly AuthenticatedClients _clients = new();

    public ClientAuthentication Authentication { get; } = new();

    /// <summary>Accepts every request: it was encrypted, so the client is authenticated.</summary>
    public override bool AcceptsConnections => true;

    /// <summary>Marks a client as connected, once the library has opened its connection.</summary>
    /// <returns>The client; null if connecting took so long that it has already been forgotten.</returns>
    public override AuthenticatedClient? OnConnected(IPEndPoint address) => _clients.MarkConnected(address);

    /// <summary>Marks a client as disconnected. It is kept for a few seconds, for its last messages.</summary>
    public override void OnDisconnected(AuthenticatedClient client) => _clients.MarkDisconnected(client);

    public override void ProcessOutBoundPacket(ref IPEndPoint receiver, ref byte[] data, ref int offset, ref int length)
    {
        var isLegacyReply = data[offset] == Handshake.MessageMark && data[offset + 1] == (byte)Handshake.Step.Legacy;
        if (!isLegacyReply)
        {
            base.ProcessOutBoundPacket(ref receiver, ref data, ref offset, ref length);
            return;
        }
        // Clients of the previous version expect the reply from OnUnknownDatagram without the mark and the step of a
        // handshake message.
        offset += Handshake.ContentOffset;
        length -= Handshake.ContentOffset;
    }

    protected override DatagramCipher? FindCipher(IPEndPoint endpoint)
    {
        // For an open connection, the library passes its own object, which leads to the client without a search.
        var knownClient = endpoint is LiteNetPeer { Tag: PeerConnection connection } ? connection.Client : null;
        if (knownClient is { IsConnected: true }) return knownClient.Cipher;
        return _clients.Find(endpoint)?.Cipher;
    }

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
        if (!_addressProof.Verify(sender, hello.Proof))
        {
            SendAddressProof(sender);
            return;
        }
        if (knownClient?.MatchesHello(hello) == true)
        {
            // The client may have missed the reply, so repeat it.
            SendHandshakeMessage(sender, knownClient.HandshakeReply);
            return;
        }
        // Copies, because the library reuses both objects.
        var address = new IPEndPoint(sender.Address, sender.Port);
        var helloContent = content.ToArray();
        Authentication.BeginCheck(address, helloContent, secret => AnswerHello(address, new(helloContent), secret));
    }

    private void AnswerHello(IPEndPoint sender, Hello hello, byte[]? secret)
    {
        if (secret == null)
        {
            SendHandshakeMessage(sender, Handshake.CreateMessage(Handshake.Step.Refusal, hello.PublicKey));
            return;
        }
        using var serverKey = new EphemeralKey();
        if (serverKey.DeriveSharedSecret(hello.PublicKey) is not { } sharedSecret) return;
        byte[] publicKeys = [.. hello.PublicKey, .. serverKey.PublicKey];
        var keys = Handshake.DeriveKeys(secret, sharedSecret, publicKeys, hello.Login);
        byte[] answer = [.. serverKey.PublicKey, .. keys.ServerCode];
        var client = new AuthenticatedClient(sender, login: hello.Login.ToArray(), publicKey: hello.PublicKey.ToArray())
        {
            HandshakeReply = Handshake.CreateMessage(Handshake.Step.Answer, answer),
            Cipher = new(sendingKey: keys.ServerKey, receivingKey: keys.ClientKey),
        };
        if (_clients.TryAdd(client, hello)) SendHandshakeMessage(sender, client.HandshakeReply);
    }
}
