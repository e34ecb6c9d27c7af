namespace Fenwaith.Net;

/// <summary>The room that a client is in, as last reported by the server.</summary>
public sealed class Room
{
    private readonly List<Player> _players, _otherPlayers;
    private readonly Dictionary<string, Value> _properties;

    private Room(string name, List<Player> players, Player localPlayer, Dictionary<string, Value> properties)
    {
        Name = name;
        LocalPlayer = localPlayer;
        _players = players;
        _otherPlayers = players.FindAll(static player => !player.IsLocal);
        _properties = properties;
    }

    public string Name { get; }

    /// <summary>Whether random joins can find the room.</summary>
    public bool IsVisible { get; private init; }
    public bool IsOpen { get; private init; }

    public int MaxPlayers { get; private init; }

    /// <summary>Keys of the properties that random joins can filter by.</summary>
    public IReadOnlyList<string> LobbyKeys { get; private init; } = [];

    /// <summary>The room's properties. Changes appear here once the server has confirmed them.</summary>
    public IReadOnlyDictionary<string, Value> Properties => _properties;

    /// <summary>The value of a property. Its kind is <see cref="ValueKind.None"/> if there is none.</summary>
    public Value this[string key] => _properties.GetValueOrDefault(key);

    /// <summary>All clients in the room, in the same order on every machine.</summary>
    public IReadOnlyList<Player> Players => _players;
    public IReadOnlyList<Player> OtherPlayers => _otherPlayers;

    public Player LocalPlayer { get; }

    /// <summary>The client that makes decisions for the whole room: the one that joined first.</summary>
    public Player Master => _players[0];

    /// <summary>Reads the description that the server sends to a client that has entered the room.</summary>
    /// <returns>The room; null if the client itself isn't in it.</returns>
    internal static Room? Read(ref WireReader reader)
    {
        var name = reader.ReadText();
        var (isVisible, isOpen) = (reader.ReadBool(), reader.ReadBool());
        var maxPlayers = reader.ReadInt();
        var lobbyKeys = reader.ReadKeys();
        var localPlayerId = reader.ReadInt();
        List<Player> players = [];
        for (var count = reader.ReadInt(); count > 0 && !reader.HasFailed; count--)
        {
            var playerId = reader.ReadInt();
            var playerName = reader.ReadText();
            players.Add(new(playerId, playerName, isLocal: playerId == localPlayerId));
        }
        var properties = reader.ReadProperties(maxCount: ushort.MaxValue);
        if (players.Find(static player => player.IsLocal) is not { } localPlayer) return null;
        return new(name, players, localPlayer, properties)
        {
            IsVisible = isVisible,
            IsOpen = isOpen,
            MaxPlayers = maxPlayers,
            LobbyKeys = lobbyKeys,
        };
    }

    public Player? Find(int id) => _players.Find(player => player.Id == id);

    internal void AddPlayer(Player player)
    {
        // Player ids only increase, so appending keeps the lists sorted.
        _players.Add(player);
        _otherPlayers.Add(player);
    }

    internal void RemovePlayer(Player player)
    {
        _players.Remove(player);
        _otherPlayers.Remove(player);
    }

    internal void SetProperty(string key, Value value) => _properties[key] = value;

    public override string ToString() => $"\"{Name}\" with {_players.Count} of {MaxPlayers} players";
}

public sealed class Player
{
    internal Player(int id, string name, bool isLocal) => (Id, Name, IsLocal) = (id, name, isLocal);

    /// <summary>The player's id in the room, starting at 1. Ids are never reused.</summary>
    public int Id { get; }

    public string Name { get; internal set; }
    public bool IsLocal { get; }

    public override string ToString() => $"{Name} ({Id})";
}
