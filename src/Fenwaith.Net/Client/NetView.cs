namespace Fenwaith.Net;

/// <summary>
/// Through views clients call each other and send the state of what they drive: one for each networked object,
/// and some placed in scenes.
/// </summary>
public sealed class NetView
{
    private readonly RoomClient _client;
    private readonly Dictionary<string, RemoteMethod.Bound> _methods = [];
    private bool _hasTold;

    internal NetView(RoomClient client, int id, Player? owner) => (_client, Id, Owner) = (client, id, owner);

    /// <summary>Unique in the room, the same on all clients and kept for life.</summary>
    public int Id { get; }

    /// <summary>Who drives the object; nobody when its owner is gone, and nobody for views placed in scenes.</summary>
    public Player? Owner { get; internal set; }

    /// <summary>This client drives it. It stays true when the room is left or lost.</summary>
    public bool IsOwnedHere => Owner is { IsMe: true };

    /// <summary>This client's user made it, as the server knows, perhaps before the connection was lost.</summary>
    public bool IsMadeHere { get; internal init; }

    /// <summary>The template that the object is made from; "" for a view placed in a scene.</summary>
    public string Path { get; internal init; } = "";

    /// <summary>Where the object was made.</summary>
    public Vector3 Position { get; internal init; }
    public Quaternion Rotation { get; internal init; } = Quaternion.Identity;

    /// <summary>What its maker gave it along.</summary>
    public IReadOnlyList<Value> Data { get; internal init; } = [];

    /// <summary>Whatever the game wants to find again from here, such as the object's node.</summary>
    public object? Subject { get; set; }

    /// <summary>
    /// Asked five times a second while the view is owned here: the object's state, or nothing to send none.
    /// At most <see cref="Wire.StateBytes"/>.
    /// </summary>
    public Func<ReadOnlySpan<byte>>? WritesState { get; set; }

    /// <summary>Gets the states that the owner sends; some are lost, but none is older than the one before.</summary>
    public Action<ReadOnlySpan<byte>>? ReadsState { get; set; }

    /// <summary>
    /// The number of the newest state. It counts fifths of a second at its owner,
    /// however long a state has travelled and however many were lost.
    /// </summary>
    public int NewestState { get; internal set; }

    /// <summary>Lets other clients call the methods of this object that are marked with <see cref="RemoteCallAttribute"/>.</summary>
    public void Add(object behaviour)
    {
        foreach (var method in _client.RemoteMethodsOf(behaviour.GetType())) _methods[method.Name] = new(method, behaviour);
    }

    /// <summary>
    /// Calls a method on this view's copies at all other clients in the room.
    /// It leaves within a tenth of a second, in order with all else this client sends.
    /// </summary>
    public void Call(string method, params ReadOnlySpan<Value> arguments) => _client.Call(this, 0, method, arguments);

    /// <summary>Calls a method on this view's copy at one other client.</summary>
    public void CallOne(Player player, string method, params ReadOnlySpan<Value> arguments) =>
        _client.Call(this, player.Actor, method, arguments);

    /// <summary>Called by the object's maker: while that one is away, the room's master may drive it.</summary>
    public void Bequeath() => _client.Bequeath(this);

    /// <summary>
    /// Asks to drive the object. Its owner may agree; the server does when the owner is gone and this user made the object or inherits it,
    /// and when the maker wants back what he has bequeathed.
    /// </summary>
    public void RequestOwnership() => _client.AskOwner(this);

    /// <summary>Hands the object over. It counts only when this client drives it and the player has asked for it.</summary>
    public void GiveTo(Player player) => _client.GiveOwner(this, player);

    internal void Receive(string method, Value[] arguments, CallInfo info)
    {
        if (!_methods.TryGetValue(method, out var bound))
            TellOnce($"\"{method.ReplaceLineEndings(" ")}\", which nothing here answers", info);
        else if (bound.IsTooMuch(info))
            TellOnce($"\"{method}\" more often than a player can", info);
        else if (!bound.Invoke(arguments, info))
        {
            var kinds = string.Join(", ", arguments.Select(static argument => argument.Kind));
            TellOnce($"\"{method}\" with ({kinds}), which does not fit", info);
        }
    }

    /// <summary>Who sends one such call may send thousands.</summary>
    private void TellOnce(string what, CallInfo info)
    {
        if (_hasTold) return;
        _hasTold = true;
        _client.Tell($"View {Id}: {info.Sender} called {what}. More of this is not told.");
    }

    public override string ToString() => Path == "" ? $"view {Id}" : $"view {Id} of \"{Path}\"";
}
