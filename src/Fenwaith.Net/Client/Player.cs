namespace Fenwaith.Net;

/// <summary>A client in the room.</summary>
public sealed class Player
{
    internal Player(int actor, string name, bool isMe) => (Actor, Name, IsMe) = (actor, name, isMe);

    /// <summary>From 1 upwards, never used again in that room.</summary>
    public int Actor { get; }

    public string Name { get; internal set; }

    /// <summary>This client's own player.</summary>
    public bool IsMe { get; }

    public override string ToString() => $"{Name} ({Actor})";
}
