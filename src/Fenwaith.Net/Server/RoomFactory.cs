namespace Fenwaith.Net;

/// <summary>Creates rooms as clients request them, but checks their properties, and replaces settings that clients can't choose.</summary>
internal sealed class RoomFactory(Transport transport, Func<string> generateRoomName)
{
    /// <returns>The room; null if the client may not create one with these properties.</returns>
    public ServerRoom? TryCreate(ClientSession creator, RoomSettings requestedSettings)
    {
        var settings = ApplyRules(requestedSettings);
        if (settings.Name == "") settings = settings with { Name = generateRoomName() };
        var properties = settings.Properties;
        var isForBattle = properties.ContainsKey(RoomKeys.StartingList); // chat rooms have no such property
        if (isForBattle)
        {
            if (!Referee.MayCreate(properties)) return null;
            AddMissingProperties(properties);
        }
        var room = new ServerRoom(creator.Version, settings, isForBattle)
        {
            IsKeptForTeammate = properties.GetValueOrDefault(RoomKeys.IsKeptOpenKey).Int != 0,
        };
        return room.TryWrite(creator.User!, properties) ? room : null;
    }

    private static RoomSettings ApplyRules(RoomSettings settings)
    {
        // The menu's room always has the same settings, no matter who joins it first.
        if (settings.Name == Protocol.LobbyRoom) return new() { Name = settings.Name, MaxPlayers = Protocol.MaxLobbyPlayers };
        if (settings.Name.StartsWith(Protocol.WarRoomPrefix, StringComparison.Ordinal))
        {
            // Otherwise, the creator could make a closed or tiny room that the other clan can't enter, and win the war without a fight.
            var properties = new Dictionary<string, Value>(settings.Properties) { [RoomKeys.IsWarKey] = 1, [RoomKeys.StartingList] = "" };
            return settings with { IsOpen = true, MaxPlayers = RoomKeys.MaxParticipants, Properties = properties };
        }
        var hasOwnLimit = settings.MaxPlayers is > 0 and <= Protocol.MaxRoomPlayers;
        return hasOwnLimit ? settings : settings with { MaxPlayers = Protocol.MaxRoomPlayers };
    }

    private void AddMissingProperties(Dictionary<string, Value> battleProperties)
    {
        battleProperties[RoomKeys.CreatedAt] = transport.Now;
        // Clients rely on these two properties. Without them, they could neither add bots nor enter the battle.
        battleProperties.TryAdd(RoomKeys.Map, 0);
        battleProperties.TryAdd(RoomKeys.HasBotsKey, 0);
    }
}
