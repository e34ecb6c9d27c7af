namespace Fenwaith.Net;

/// <summary>A client in the room.</summary>
public sealed class Player
{
    internal Player(int id, string name, bool isLocal) => (Id, Name, IsLocal) = (id, name, isLocal);

    /// <summary>The player's id in the room, starting at 1. Ids are never reused.</summary>
    public int Id { get; }

    public string Name { get; internal set; }

    /// <summary>Whether this is the local player.</summary>
    public bool IsLocal { get; }

    public override string ToString() => $"{Name} ({Id})";
}
