namespace Fenwaith.Net;

/// <summary>The room that a client is in, as last reported by the server.</summary>
public sealed class Room
{
    private readonly List<Player> _players = [], _otherPlayers = [];
    private readonly Dictionary<string, Value> _properties = [];

    internal Room(string name) => Name = name;

    public string Name { get; }
    public bool IsVisible { get; internal init; }
    public bool IsOpen { get; internal init; }

    public int MaxPlayers { get; internal init; }

    /// <summary>Keys of the properties that random joins can filter by.</summary>
    public IReadOnlyList<string> LobbyKeys { get; internal init; } = [];

    /// <summary>
    /// The room's properties. Written values appear here once the server has confirmed them, even if this client wrote them.
    /// </summary>
    public IReadOnlyDictionary<string, Value> Properties => _properties;

    /// <summary>
    /// The value of the property with this key. Its kind is <see cref="ValueKind.None"/> if the room has no such property.
    /// </summary>
    public Value this[string key] => _properties.GetValueOrDefault(key);

    /// <summary>All clients in the room, in the same order on every machine.</summary>
    public IReadOnlyList<Player> Players => _players;

    /// <summary>All clients in the room except this one.</summary>
    public IReadOnlyList<Player> OtherPlayers => _otherPlayers;

    public Player LocalPlayer { get; private set; } = null!;

    /// <summary>The client that makes decisions for the whole room: the one that has been in the room the longest.</summary>
    public Player Master => _players[0];

    /// <summary>Finds the player with this id; null if they aren't in the room.</summary>
    public Player? Find(int id) => _players.Find(player => player.Id == id);

    internal void AddPlayer(Player player)
    {
        // Player ids only increase, so appending keeps the lists sorted.
        _players.Add(player);
        if (player.IsLocal) LocalPlayer = player;
        else _otherPlayers.Add(player);
    }

    internal void RemovePlayer(Player player)
    {
        _players.Remove(player);
        _otherPlayers.Remove(player);
    }

    internal void SetProperty(string key, Value value) => _properties[key] = value;

    public override string ToString() => $"\"{Name}\" with {_players.Count} of {MaxPlayers} players";
}
