using System.Diagnostics;
using System.Net.Sockets;
using LiteNetLib;

namespace Fenwaith.Net;

/// <summary>Opens and closes the network library's socket, and updates the library if it has no threads.</summary>
/// <param name="isUpdatedManually">Whether the library has no threads and only works during <see cref="Update"/>.</param>
internal sealed class UdpSocket(LiteNetManager manager, bool isUpdatedManually)
{
    /// <summary>Held while the socket is opened or closed, because a client opens it on another thread.</summary>
    private readonly Lock _lock = new();
    private bool _isClosed;
    private long _lastUpdateTimestamp = Stopwatch.GetTimestamp();

    /// <returns>False if the port is taken, or the socket has already been closed.</returns>
    public bool TryOpen(IPAddress address, int port)
    {
        lock (_lock)
        {
            if (_isClosed) return false;
            manager.IPv6Enabled = address.AddressFamily == AddressFamily.InterNetworkV6;
            var ipv4Address = GetIPv4Address(address);
            if (isUpdatedManually) return manager.StartInManualMode(ipv4Address, address, port);
            return manager.Start(ipv4Address, address, port);
        }
    }

    /// <summary>Opens the socket and begins to connect. The library then reports whether that succeeds.</summary>
    /// <returns>False if the socket can't be opened, or has already been closed.</returns>
    public bool TryConnect(IPAddress localAddress, IPEndPoint server)
    {
        lock (_lock)
        {
            if (!TryOpen(localAddress, port: 0)) return false; // any free port
            manager.Connect(server, connectionData: []);
            return true;
        }
    }

    /// <summary>Does the work of the library's threads, unless it has its own.</summary>
    public void Update()
    {
        if (!isUpdatedManually) return;
        manager.PollEvents();
        var elapsed = Stopwatch.GetElapsedTime(_lastUpdateTimestamp).TotalMilliseconds;
        if (elapsed < manager.UpdateTime) return;
        _lastUpdateTimestamp = Stopwatch.GetTimestamp();
        manager.ManualUpdate((float)elapsed);
    }

    public void Close()
    {
        lock (_lock)
        {
            _isClosed = true;
            manager.Stop();
        }
    }

    /// <summary>Returns the IPv4 address for the library, which opens one even if IPv6 is wanted.</summary>
    private static IPAddress GetIPv4Address(IPAddress wantedAddress)
    {
        if (wantedAddress.AddressFamily != AddressFamily.InterNetworkV6) return wantedAddress;
        if (wantedAddress.Equals(IPAddress.IPv6Any)) return IPAddress.Any;
        return IPAddress.Loopback; // not wanted, but other machines can't reach it
    }
}
