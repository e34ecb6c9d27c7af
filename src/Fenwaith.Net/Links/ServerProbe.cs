using System.Net.Sockets;

namespace Fenwaith.Net;

/// <summary>Finds out which address of a server can be reached.</summary>
internal static class ServerProbe
{
    private static readonly TimeSpan _timeout = TimeSpan.FromSeconds(2), _repeatInterval = TimeSpan.FromSeconds(0.5);

    /// <summary>The first message of a handshake. The server answers it without storing anything.</summary>
    private static readonly byte[] _message = [Handshake.MessageMark, .. Handshake.ProofRequest, .. new byte[DatagramCipher.NumberBytes]];

    /// <summary>Finds the address of a server. If a host name has several, the first one to answer is used.</summary>
    public static async Task<IPEndPoint> FindAddress(string hostName, int port)
    {
        var addresses = Array.ConvertAll(await Dns.GetHostAddressesAsync(hostName), address => new IPEndPoint(address, port));
        if (addresses.Length == 1) return addresses[0];
        using var cancellation = new CancellationTokenSource(_timeout);
        await foreach (var probe in Task.WhenEach(addresses.Select(server => Probe(server, cancellation.Token))))
        {
            if (!probe.IsCompletedSuccessfully) continue;
            await cancellation.CancelAsync();
            return await probe;
        }
        return addresses[0];
    }

    /// <summary>Returns the address once the server has answered from there.</summary>
    private static async Task<IPEndPoint> Probe(IPEndPoint server, CancellationToken cancellationToken)
    {
        using var socket = new Socket(server.AddressFamily, SocketType.Dgram, ProtocolType.Udp);
        await socket.ConnectAsync(server, cancellationToken);
        var reply = socket.ReceiveAsync(new byte[_message.Length], cancellationToken).AsTask();
        do await socket.SendAsync(_message, cancellationToken);
        while (await Task.WhenAny(reply, Task.Delay(_repeatInterval, cancellationToken)) != reply);
        await reply;
        return server;
    }
}
