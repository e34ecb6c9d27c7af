namespace Fenwaith.Net;

/// <summary>Prevents forged addresses: only clients that send back a code, which went to their address, get any further.</summary>
internal sealed class AddressProof
{
    public const int Length = 16;
    private const int PeriodMilliseconds = 10_000;

    private readonly byte[] _secret = RandomNumberGenerator.GetBytes(32);

    public byte[] CreateProof(IPEndPoint address) => CreateProof(address, Environment.TickCount64 / PeriodMilliseconds);

    public bool Verify(IPEndPoint address, ReadOnlySpan<byte> proof)
    {
        var period = Environment.TickCount64 / PeriodMilliseconds;
        return CryptographicOperations.FixedTimeEquals(CreateProof(address, period), proof)
            || CryptographicOperations.FixedTimeEquals(CreateProof(address, period - 1), proof);
    }

    private byte[] CreateProof(IPEndPoint address, long period)
    {
        byte[] provenData =
        [
            .. address.Address.GetAddressBytes(),
            .. BitConverter.GetBytes(address.Port),
            .. BitConverter.GetBytes(period),
        ];
        return HMACSHA256.HashData(_secret, provenData)[..Length];
    }
}
