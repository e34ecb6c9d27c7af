namespace Fenwaith.Net;

/// <summary>
/// Connects a networked object with its copies on other clients. Clients call each other's methods through it and send the state of the
/// objects that they drive. Some views are placed in scenes instead of belonging to an object.
/// </summary>
public sealed class NetView
{
    private readonly RoomClient _client;
    private readonly Dictionary<string, RemoteMethod.Bound> _methods = [];
    private bool _hasLogged;

    internal NetView(RoomClient client, int id, Player? owner) => (_client, Id, Owner) = (client, id, owner);

    /// <summary>Unique in the room and the same on all clients. It never changes.</summary>
    public int Id { get; }

    /// <summary>The player who drives the object; null when they have left, and for views placed in scenes.</summary>
    public Player? Owner { get; internal set; }

    /// <summary>Whether this client drives the object. It stays true when the client leaves the room or loses the connection.</summary>
    public bool IsLocallyOwned => Owner is { IsMe: true };

    /// <summary>Whether this client's user created the object, perhaps before a lost connection.</summary>
    public bool IsLocallyCreated { get; internal init; }

    /// <summary>The template that the object is made from; "" for a view placed in a scene.</summary>
    public string Path { get; internal init; } = "";

    /// <summary>Where the object was created.</summary>
    public Vector3 Position { get; internal init; }
    public Quaternion Rotation { get; internal init; } = Quaternion.Identity;

    /// <summary>Data that the creator sent along with the object.</summary>
    public IReadOnlyList<Value> Data { get; internal init; } = [];

    /// <summary>Any object that the game wants to find through this view, such as its node.</summary>
    public object? UserData { get; set; }

    /// <summary>
    /// Returns the object's state, or nothing if there is none to send. Called five times a second while this client drives the object. At
    /// most <see cref="Wire.MaxStateBytes"/>.
    /// </summary>
    public Func<ReadOnlySpan<byte>>? WriteState { get; set; }

    /// <summary>Receives the states that the owner sends. Some get lost, but they never arrive out of order.</summary>
    public Action<ReadOnlySpan<byte>>? ReadState { get; set; }

    /// <summary>
    /// The number of the newest state. It counts fifths of a second on the owner's machine, so it shows how much time lies between two
    /// states, even if some were late or lost.
    /// </summary>
    public int NewestStateNumber { get; internal set; }

    /// <summary>Lets other clients call those methods of a behaviour that are marked with <see cref="RemoteCallAttribute"/>.</summary>
    public void Add(object behaviour)
    {
        foreach (var method in _client.GetRemoteMethods(behaviour.GetType())) _methods[method.Name] = new(method, behaviour);
    }

    /// <summary>
    /// Calls a method of this view on all other clients in the room. It is sent within a tenth of a second, in order with everything else
    /// that this client sends.
    /// </summary>
    public void Call(string method, params ReadOnlySpan<Value> arguments) => _client.Call(this, 0, method, arguments);

    /// <summary>Calls a method of this view on one other client.</summary>
    public void CallPlayer(Player player, string method, params ReadOnlySpan<Value> arguments) =>
        _client.Call(this, player.Actor, method, arguments);

    /// <summary>Allows the room's master to drive the object while its creator is away. Only the creator can allow it.</summary>
    public void AllowTakeover() => _client.AllowTakeover(this);

    /// <summary>
    /// Asks to drive the object. Its current owner may agree. If it has no owner, the server gives it to its creator, or to the room's
    /// master if <see cref="AllowTakeover"/> was called. After that call, the creator can also take it back from another player.
    /// </summary>
    public void RequestOwnership() => _client.RequestOwnership(this);

    /// <summary>
    /// Hands the object over to a player. It only works if this client drives the object and the player has asked for it.
    /// </summary>
    public void TransferOwnership(Player player) => _client.TransferOwnership(this, player);

    internal void ReceiveCall(string method, Value[] arguments, CallInfo info)
    {
        if (!_methods.TryGetValue(method, out var bound))
            LogOnce($"\"{method.ReplaceLineEndings(" ")}\", which doesn't exist here", info);
        else if (bound.IsOverLimit(info))
            LogOnce($"\"{method}\" more often than a player could", info);
        else if (!bound.Invoke(arguments, info))
        {
            var kinds = string.Join(", ", arguments.Select(static argument => argument.Kind));
            LogOnce($"\"{method}\" with the wrong arguments ({kinds})", info);
        }
    }

    /// <summary>Logs only the first invalid call, because a client that sends one may send thousands.</summary>
    private void LogOnce(string what, CallInfo info)
    {
        if (_hasLogged) return;
        _hasLogged = true;
        _client.Tell($"View {Id}: {info.Sender} called {what}. Further invalid calls aren't logged.");
    }

    public override string ToString() => Path == "" ? $"view {Id}" : $"view {Id} of \"{Path}\"";
}
