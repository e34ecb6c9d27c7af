namespace Fenwaith.Game;

/// <summary>Who takes part in the current or upcoming battle. The lobby fills this in before the map is loaded.</summary>
public sealed class BattleRoster
{
    /// <summary>The player on this computer. The default value on a bot host, whose vehicles are all driven by bots.</summary>
    public GCPlayer Player { get; set; }
    public bool HasOwnVehicle => Player.ID != 0;
    public List<GCPlayer> OwnBots { get; private set; } = [];

    /// <summary>Everyone in the battle. Null in training.</summary>
    public StartingList? StartingList { get; set; }

    /// <summary>Name of the battle's room, to rejoin it after the connection is lost.</summary>
    public string? RoomName { get; set; }

    public void ClearOwnBots() => OwnBots = [];

    internal void Reset()
    {
        (Player, StartingList, RoomName) = (default, null, null);
        ClearOwnBots();
    }
}

/// <summary>A participant in a battle. This is a value type, so changing a copy doesn't change the original.</summary>
public record struct GCPlayer
{
    /// <summary>The participant's number on the starting list, beginning with 1. 0 if there is no player.</summary>
    public int ID { get; set; }
    public bool IsTeamA { get; set; }
    public bool IsPlatinum { get; set; }

    /// <summary>The participant's number within the team, beginning with 1.</summary>
    public int OrderInTeam { get; set; }
    public int TankId { get; set; }
    public int WeaponId { get; set; }
    public string NickName { get => field ?? ""; set; }
}
