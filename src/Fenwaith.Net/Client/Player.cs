namespace Fenwaith.Net;

/// <summary>A client in the room.</summary>
public sealed class Player
{
    internal Player(int actor, string name, bool isMe) => (Actor, Name, IsMe) = (actor, name, isMe);

    /// <summary>The player's id in the room, starting at 1. Ids are never reused.</summary>
    public int Actor { get; }

    public string Name { get; internal set; }

    /// <summary>Whether this is the local player.</summary>
    public bool IsMe { get; }

    public override string ToString() => $"{Name} ({Actor})";
}
