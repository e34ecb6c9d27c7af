using System.Net;

namespace Fenwaith.Net;

/// <summary>Somebody who has shown a server that he has a user's secret.</summary>
internal sealed class Guest(IPEndPoint address, byte[] user, byte[] key)
{
    public IPEndPoint Address => address;

    /// <summary>The user's name in UTF-8.</summary>
    public byte[] User => user;
    public required byte[] Answer { get; init; }
    public required Seal Seal { get; init; }

    /// <summary>The library has a connection with him.</summary>
    public bool IsHere { get; set; }

    /// <summary>When he last had none.</summary>
    public long Since { get; set; }

    /// <summary>Whether that is the hello he began with: it may come again, and gets the same answer.</summary>
    public bool HasSaid(ReadOnlySpan<byte> hello) =>
        hello[Greeting.KeyStart..Greeting.CodeStart].SequenceEqual(key) && hello[Greeting.UserStart..].SequenceEqual(user);
}
