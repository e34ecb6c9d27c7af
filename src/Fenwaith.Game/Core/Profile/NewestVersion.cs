namespace Fenwaith.Game;

/// <summary>The newest version of the game and of its network protocol, as reported by the server.</summary>
public sealed class NewestVersion
{
    private const int Unknown = 999; // placeholder for a version that the server hasn't reported yet

    public int Game { get; set; } = Unknown;
    public int Protocol { get; set; }

    public bool IsGameOutdated => Game > AppConstant.VersionCode && Game != Unknown;

    /// <summary>Whether this is the newest version of the game, but the server expects another version of the network protocol.</summary>
    public bool HasProtocolMismatch => Game == AppConstant.VersionCode && !IsProtocolCurrent;

    public bool IsProtocolCurrent => Protocol.ToString(CultureInfo.InvariantCulture) == Net.Protocol.ClientVersion;

    /// <summary>Reads both versions from a server's reply. Missing ones count as unknown.</summary>
    public void Read(FieldReader reply)
    {
        var game = reply.ReadInt();
        Game = reply.HasFailed ? Unknown : game;
        Protocol = reply.ReadInt();
    }
}
