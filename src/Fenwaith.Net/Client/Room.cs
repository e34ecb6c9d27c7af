namespace Fenwaith.Net;

/// <summary>The room that a client is in, as last reported by the server.</summary>
public sealed class Room
{
    private readonly List<Player> _players = [], _others = [];
    private readonly Dictionary<string, Value> _properties = [];

    internal Room(string name) => Name = name;

    public string Name { get; }
    public bool IsVisible { get; internal init; }
    public bool IsOpen { get; internal init; }

    public int MaxPlayers { get; internal init; }

    /// <summary>The keys of the properties that a random join can search for.</summary>
    public IReadOnlyList<string> LobbyKeys { get; internal init; } = [];

    /// <summary>The properties change only after the server has confirmed a write, even if it comes from this client.</summary>
    public IReadOnlyDictionary<string, Value> Properties => _properties;

    /// <summary>The property's value, or one of <see cref="ValueKind.None"/> when the room has no such key.</summary>
    public Value this[string key] => _properties.GetValueOrDefault(key);

    /// <summary>All clients in the room, in the same order on every machine.</summary>
    public IReadOnlyList<Player> Players => _players;

    /// <summary>All clients in the room except this one.</summary>
    public IReadOnlyList<Player> Others => _others;

    public Player Me { get; private set; } = null!;

    /// <summary>The client that decides where only one may: the one that joined first.</summary>
    public Player Master => _players[0];

    /// <summary>The player with this number, or null when they aren't in the room.</summary>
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
