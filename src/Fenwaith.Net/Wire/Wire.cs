namespace Fenwaith.Net;

/// <summary>What both ends agree on. A client over one of these limits is turned out.</summary>
public static class Wire
{
    /// <summary>Grows whenever the two ends would misunderstand each other.</summary>
    public const int Protocol = 1;

    public const int TextBytes = 16 * 1024;
    public const int MessageBytes = 64 * 1024;
    public const int KeyLength = 32;
    public const int NameBytes = 256;
    public const int StateBytes = 512;
    public const int RoomProperties = 512;
    public const int RoomObjects = 64;

    /// <summary>An unreliable message must fit into one datagram.</summary>
    public const int LooseBytes = 1000;

    /// <summary>Ids below belong to views that are placed in scenes; above, a player's number times this begins its own.</summary>
    public const int ViewsOfPlayer = 1000;

    /// <summary>Only templates below this path may be made in a room.</summary>
    public const string ObjectPaths = "UNITS/";
}
