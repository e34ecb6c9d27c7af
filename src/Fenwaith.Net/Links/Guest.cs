using System.Net;

namespace Fenwaith.Net;

/// <summary>Somebody who has shown a server that he has a user's secret.</summary>
internal sealed class Guest(IPEndPoint address, byte[] user, byte[] random)
{
    public IPEndPoint Address => address;

    /// <summary>The user's name in UTF-8.</summary>
    public byte[] User => user;

    /// <summary>What he began with: his hello may come again, and gets the same answer.</summary>
    public byte[] Random => random;
    public required byte[] Answer { get; init; }
    public required Seal Seal { get; init; }

    /// <summary>The library has a connection with him.</summary>
    public bool IsHere { get; set; }

    /// <summary>When he last had none.</summary>
    public long Since { get; set; }
}
