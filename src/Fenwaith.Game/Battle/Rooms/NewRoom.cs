namespace Fenwaith.Game;

/// <summary>Settings of a room that is about to be created for a battle.</summary>
/// <param name="Level">Only players of this matchmaking level can join.</param>
internal sealed record NewRoom(int Level, int MapIndex)
{
    public string Name { get; init; } = "";

    /// <summary>Whether players outside the room see it on the server's list.</summary>
    public bool IsVisible { get; init; } = true;

    /// <summary>Whether players can only join by the room's name, as until a platoon has met there.</summary>
    public bool IsReserved { get; init; }

    /// <summary>Whether the room stays open for a while when it is empty.</summary>
    public bool IsKeptOpen { get; init; }
    public bool IsForClanWar { get; init; }
    public int MaxPlayers { get; init; } = AppConstant.MaxGamePlayers;
}
