namespace Fenwaith.Game;

/// <summary>A clan war that the player fights in, and how their part in it has ended.</summary>
public sealed class ClanWarBattle
{
    public required string ClanTag { get; init; }
    public required string RoomName { get; init; }

    /// <summary>The player's team: 1 for the challenging clan, 2 for the challenged one.</summary>
    public required int Team { get; init; }

    /// <summary>Index of the map in <see cref="AppConstant.SceneGames"/>.</summary>
    public int MapIndex { get; init; }

    public bool HasReachedLobby { get; set; }

    /// <summary>
    /// Whether the player lost the connection, rather than leaving the battle. If so, the menu takes them back as long as it can still
    /// begin.
    /// </summary>
    public bool CanRejoin { get; set; }

    /// <summary>Message about the result. The clan wars tab shows it when the player returns.</summary>
    public Phrase? Result { get; set; }
}
