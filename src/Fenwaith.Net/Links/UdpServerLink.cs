namespace Fenwaith.Net;

public sealed class UdpServerLink : UdpLink
{
    private readonly ServerEncryptionLayer _encryptionLayer;

    private UdpServerLink(ServerEncryptionLayer encryptionLayer) : base(encryptionLayer, isUpdatedManually: false)
    {
        _encryptionLayer = encryptionLayer;
        Manager.PacketPoolSize = 16 * 1024;
        // Send less often than clients, because each datagram takes time to encrypt and send. Closing a connection also waits for this.
        Manager.UpdateTime = 20;
        Manager.ReceivePollingTime = 50_000;
    }

    public int Port => Manager.LocalPort;

    public override Func<string, ValueTask<byte[]?>> FindSecret
    {
        set => _encryptionLayer.Authentication.FindSecret = value;
    }

    public GuessLimiter GuessLimiter
    {
        set => _encryptionLayer.Authentication.GuessLimiter = value;
    }

    public static UdpServerLink Listen(string address, int port)
    {
        var link = new UdpServerLink(new());
        if (link.Socket.TryOpen(IPAddress.Parse(address), port)) return link;
        throw new InvalidOperationException($"Port {port} can't be opened on {address}. Is another server running there?");
    }
}
