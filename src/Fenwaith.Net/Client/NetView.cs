namespace Fenwaith.Net;

/// <summary>Links a networked object, or a part of a scene, to its copies on other clients.</summary>
/// <remarks>For example, a vehicle's owner sends its position through the view, and the copies move there.</remarks>
public sealed class NetView
{
    private readonly NetViews _views;
    private readonly Dictionary<string, BoundMethod> _remoteMethods = [];
    private bool _hasLoggedInvalidCall;

    internal NetView(NetViews views, int id, Player? owner)
    {
        _views = views;
        Id = id;
        Owner = owner;
    }

    /// <summary>The view's id, unique in the room and the same on all clients.</summary>
    public int Id { get; }

    /// <summary>The player who controls the object; null once they have left, and for views in scenes.</summary>
    public Player? Owner { get; internal set; }

    /// <summary>Whether this client controls the object. Stays true after it leaves the room.</summary>
    public bool IsLocallyOwned => Owner is { IsLocal: true };

    /// <summary>Whether this client's user created the object, possibly during an earlier connection.</summary>
    public bool IsLocallyCreated { get; internal init; }

    /// <summary>Path of the template that the object is created from; empty for a view in a scene.</summary>
    public string TemplatePath { get; internal init; } = "";

    public Vector3 InitialPosition { get; internal init; }
    public Quaternion InitialRotation { get; internal init; } = Quaternion.Identity;
    public IReadOnlyList<Value> CreationData { get; internal init; } = [];

    /// <summary>Data that the game attaches to the object, such as its scene node.</summary>
    public object? UserData { get; set; }

    /// <summary>Returns the object's state five times per second; empty if there is nothing to send.</summary>
    public Func<ReadOnlySpan<byte>>? WriteState { get; set; }

    /// <summary>Called with each state from the owner. States can be lost, but never arrive out of order.</summary>
    public Action<ReadOnlySpan<byte>>? ReadState { get; set; }

    /// <summary>Sequence number of the newest state. Lost states count too.</summary>
    public int NewestStateNumber { get; internal set; }

    /// <summary>Lets other clients call the object's <see cref="RemoteCallAttribute"/> methods.</summary>
    public void AddBehaviour(object behaviour)
    {
        foreach (var method in _views.GetRemoteMethods(behaviour.GetType()))
            _remoteMethods[method.Name] = new(method, behaviour);
    }

    /// <summary>Calls a method of this view on all other clients in the room.</summary>
    public void CallOthers(string method, params ReadOnlySpan<Value> arguments) =>
        _views.Requests.Call(this, Protocol.AllOthers, method, arguments);

    public void CallPlayer(Player player, string method, params ReadOnlySpan<Value> arguments) =>
        _views.Requests.Call(this, player.Id, method, arguments);

    /// <summary>Allows the room's master to take over this client's object while this client is away.</summary>
    public void AllowTakeover() => _views.Requests.Send(RecordKind.AllowTakeover, Id);

    /// <summary>
    /// Requests ownership of the object, which its current owner can grant. An object without an owner goes to its
    /// creator, or to the room's master if <see cref="AllowTakeover"/> was called. After that call, the creator can
    /// also take the object back from another player.
    /// </summary>
    public void RequestOwnership() => _views.Requests.Send(RecordKind.RequestOwnership, Id);

    /// <summary>Transfers this client's object to another player, who must have requested it.</summary>
    public void TransferOwnership(Player player) => _views.Requests.Send(RecordKind.TransferOwnership, Id, player.Id);

    internal void ReceiveCall(string method, Value[] arguments, CallInfo info)
    {
        if (!_remoteMethods.TryGetValue(method, out var boundMethod))
            LogInvalidCall(info, $"\"{method.ReplaceLineEndings(" ")}\", which doesn't exist here");
        else if (!boundMethod.TryCount(info))
            LogInvalidCall(info, $"\"{method}\" more often than a player could");
        else if (!boundMethod.TryInvoke(arguments, info))
        {
            var argumentKinds = string.Join(", ", arguments.Select(static argument => argument.Kind));
            LogInvalidCall(info, $"\"{method}\" with the wrong arguments ({argumentKinds})");
        }
    }

    /// <summary>Logs only the first invalid call, because a client that sends one may send thousands.</summary>
    /// <param name="problem">Completes the sentence "Somebody called ..." in the log.</param>
    private void LogInvalidCall(CallInfo info, string problem)
    {
        if (_hasLoggedInvalidCall) return;
        _hasLoggedInvalidCall = true;
        _views.Log($"View {Id}: {info.Sender} called {problem}. Further invalid calls aren't logged.");
    }

    public override string ToString() => TemplatePath == "" ? $"view {Id}" : $"view {Id} of \"{TemplatePath}\"";
}
