namespace Fenwaith.Game;

/// <summary>A battle that the player joins together with their teammate in the platoon.</summary>
public sealed record PlatoonBattle
{
    /// <summary>Tells other players who belongs to the platoon. 0 until both players have joined the room.</summary>
    public int Id { get; init; }

    public string Teammate { get; init; } = "";
    public bool IsLeader { get; init; }

    /// <summary>Matchmaking level.</summary>
    public int Level { get; init; }

    /// <summary>Whether the player is back in the menu.</summary>
    public bool IsOver { get; init; }
}
