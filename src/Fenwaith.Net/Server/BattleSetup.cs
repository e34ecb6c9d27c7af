namespace Fenwaith.Net;

/// <summary>What a room's properties say about the battle that players are waiting for.</summary>
internal sealed class BattleSetup(RoomProperties properties)
{
    /// <summary>Whether a player has reserved the free slots for their platoon.</summary>
    public bool HasReservedSlots => properties.Values.GetValueOrDefault(RoomKeys.IsReservedKey).Int != 0;

    /// <summary>Whether this is a clan war, whose sides and vehicles the clans have agreed on.</summary>
    public bool IsWar => properties.Values.GetValueOrDefault(RoomKeys.IsWarKey).Int != 0;

    /// <summary>The limits for vehicles in the battle. The room's creator chooses them once.</summary>
    public BattleLevel Level =>
        field ??= IsWar ? BattleLevel.Highest : BattleLevel.GetById(properties.Values.GetValueOrDefault(RoomKeys.Level).Int);

    /// <summary>The records of the bots that have taken free slots.</summary>
    public IEnumerable<string> Bots => RoomKeys.BotKeys.Select(GetBot).Where(static bot => bot != "");
    public int BotCount => Bots.Count();

    public string GetBot(string slot) => properties.Values.GetValueOrDefault(slot).Text;
}
