namespace Fenwaith.Net;

/// <summary>Limits the traffic that one client causes. Adding eleven bots to a full room uses a fifth of the allowance.</summary>
internal sealed class TrafficLimit
{
    private const double BytesPerSecond = 1024 * 1024, MaxAllowance = 4 * BytesPerSecond;

    // New connections start with half the allowance, because a client that was disconnected for sending too much may reconnect at once.
    private double _allowance = MaxAllowance / 2;

    public bool IsExceeded => _allowance < 0;

    public void Refill(double seconds) => _allowance = Math.Min(_allowance + seconds * BytesPerSecond, MaxAllowance);
    public void Use(int bytes) => _allowance -= bytes;
}
