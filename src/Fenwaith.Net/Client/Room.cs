namespace Fenwaith.Net;

/// <summary>The room that a client is in, as the server last told it.</summary>
public sealed class Room
{
    private readonly List<Player> _players = [], _others = [];
    private readonly Dictionary<string, Value> _properties = [];

    internal Room(string name) => Name = name;

    public string Name { get; }
    public bool IsVisible { get; internal init; }
    public bool IsOpen { get; internal init; }

    public int MaxPlayers { get; internal init; }

    /// <summary>The property keys that a random join can ask for.</summary>
    public IReadOnlyList<string> LobbyKeys { get; internal init; } = [];

    /// <summary>They change only with the server's notice, also after an own write.</summary>
    public IReadOnlyDictionary<string, Value> Properties => _properties;

    /// <summary>The property, or a value of no kind when the room has no such key.</summary>
    public Value this[string key] => _properties.GetValueOrDefault(key);

    /// <summary>All clients in the room, the same order everywhere.</summary>
    public IReadOnlyList<Player> Players => _players;

    /// <summary>All but this client.</summary>
    public IReadOnlyList<Player> Others => _others;

    public Player Me { get; private set; } = null!;

    /// <summary>The client that decides where one must.</summary>
    public Player Master => _players[0];

    /// <summary>The player with this number, if it is here.</summary>
    public Player? Find(int actor) => _players.Find(player => player.Actor == actor);

    internal void Add(Player player)
    {
        // Numbers only grow, so the lists stay in order.
        _players.Add(player);
        if (player.IsMe) Me = player;
        else _others.Add(player);
    }

    internal void Remove(Player player)
    {
        _players.Remove(player);
        _others.Remove(player);
    }

    internal void Set(string key, Value value) => _properties[key] = value;

    public override string ToString() => $"\"{Name}\" with {_players.Count} of {MaxPlayers} players";
}
