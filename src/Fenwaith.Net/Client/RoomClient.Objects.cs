using System.Diagnostics.CodeAnalysis;

namespace Fenwaith.Net;

/// <summary>Networked objects, remote calls and state updates.</summary>
public sealed partial class RoomClient
{
    private const double StateIntervalSeconds = 0.2;

    private readonly Dictionary<int, NetView> _views = [];
    private readonly Dictionary<Type, RemoteMethod[]> _remoteMethods = [];
    private readonly List<NetView> _objects = [];
    private readonly WireWriter _stateBatch = new(Protocol.MaxUnreliableBytes);
    private double _nextStateTime, _statesSentAt;
    private int _createdObjectCount, _stateNumber;

    /// <summary>
    /// Raised when an object was created in the room. The game has to create its node, set <see cref="NetView.UserData"/> and add its
    /// behaviours. For this client's own objects it is raised inside <see cref="Instantiate"/>, for others in the order in which they were
    /// created.
    /// </summary>
    public event Action<NetView>? Instantiated;

    /// <summary>Raised when another player requests ownership of an object.</summary>
    public event Action<NetView, Player>? OwnershipRequested;

    /// <summary>
    /// All objects created since the last <see cref="ForgetObjects"/>, even if the client has left their room or lost the connection.
    /// </summary>
    public IReadOnlyList<NetView> Objects => _objects;

    /// <summary>
    /// Creates an object that this client owns. It appears here immediately, then on all other clients, including those that join later.
    /// </summary>
    /// <param name="path">A template below <see cref="Protocol.ObjectPathPrefix"/>.</param>
    public NetView? Instantiate(string path, Vector3 position, Quaternion rotation, params ReadOnlySpan<Value> data)
    {
        if (Room == null || !IsObjectPath(path) || _createdObjectCount == Protocol.ViewIdsPerPlayer - 1)
        {
            WriteLog($"Can't create \"{path}\" in {Room?.ToString() ?? "no room"}.");
            return null;
        }
        var id = Room.LocalPlayer.Id * Protocol.ViewIdsPerPlayer + ++_createdObjectCount;
        var view = new NetView(this, id, Room.LocalPlayer)
        {
            Path = path,
            Position = position,
            Rotation = rotation,
            CreationData = data.ToArray(),
            IsLocallyCreated = true,
        };
        var record = BeginRecord(RecordKind.Instantiate);
        record.WriteInt(view.Id);
        record.WriteText(path);
        record.WriteVector(position);
        record.WriteRotation(rotation);
        record.WriteValues(data);
        // Queued before the behaviours are set up, because they may already send calls, which other clients can't handle without the
        // object.
        EndRecord();
        AddView(view);
        return view;
    }

    /// <summary>
    /// Adds a view that belongs to a scene. Its id must be the same on every client. Everybody in the room may call its methods.
    /// </summary>
    /// <param name="id">The view's id, from 1 to 999.</param>
    public NetView AddSceneView(int id) => _views[id] = new(this, id, owner: null);

    /// <summary>
    /// Removes all objects from this client only, so that they can be recreated when it rejoins the room. The game has to remove their
    /// nodes itself.
    /// </summary>
    public void ForgetObjects()
    {
        foreach (var view in _objects) _views.Remove(view.Id);
        _objects.Clear();
    }

    public bool TryFindView(int id, [NotNullWhen(true)] out NetView? view) => _views.TryGetValue(id, out view);

    internal RemoteMethod[] GetRemoteMethods(Type type) =>
        _remoteMethods.TryGetValue(type, out var methods) ? methods : _remoteMethods[type] = RemoteMethod.FindRemoteMethods(type);

    internal void SendCall(NetView view, int targetPlayerId, string method, ReadOnlySpan<Value> arguments)
    {
        // Battles keep running while the connection is lost. Calls made during that time are dropped.
        if (Room == null) return;
        var record = BeginRecord(RecordKind.Call);
        record.WriteInt(view.Id);
        record.WriteInt(targetPlayerId);
        record.WriteText(method);
        record.WriteValues(arguments);
        EndRecord();
    }

    internal void RequestOwnership(NetView view)
    {
        if (Room == null) return;
        BeginRecord(RecordKind.RequestOwnership).WriteInt(view.Id);
        EndRecord();
    }

    internal void AllowTakeover(NetView view)
    {
        if (Room == null) return;
        BeginRecord(RecordKind.AllowTakeover).WriteInt(view.Id);
        EndRecord();
    }

    internal void TransferOwnership(NetView view, Player player)
    {
        if (Room == null) return;
        var record = BeginRecord(RecordKind.TransferOwnership);
        record.WriteInt(view.Id);
        record.WriteInt(player.Id);
        EndRecord();
    }

    private static bool IsObjectPath(string path) => path.StartsWith(Protocol.ObjectPathPrefix, StringComparison.Ordinal);

    private void AddView(NetView view)
    {
        _views[view.Id] = view;
        _objects.Add(view);
        Instantiated?.Invoke(view);
    }

    /// <summary>
    /// Sends the states of this client's objects if they are due. Call it in each frame after the objects have moved. Otherwise, states
    /// would be sent one frame late, which is a tenth of a second on a slow machine.
    /// </summary>
    public void SendStates()
    {
        if (Room == null || _now < _nextStateTime) return;
        _nextStateTime = GetNextDueTime(_nextStateTime, StateIntervalSeconds);
        _stateNumber += Math.Max(1, (int)Math.Round((_now - _statesSentAt) / StateIntervalSeconds));
        _statesSentAt = _now;
        for (var i = 0; i < _objects.Count && Room != null; i++)
        {
            var view = _objects[i];
            if (!view.IsLocallyOwned || view.WriteState == null || _views.GetValueOrDefault(view.Id) != view) continue;
            var state = view.WriteState();
            if (state.IsEmpty) continue;
            if (state.Length > Protocol.MaxStateBytes)
            {
                throw new InvalidOperationException(
                    $"The state of {view} has {state.Length} bytes, but the limit is {Protocol.MaxStateBytes}.");
            }
            if (_stateBatch.Length + state.Length + 11 > Protocol.MaxUnreliableBytes) SendStateBatch();
            _stateBatch.WriteRecord(RecordKind.State);
            _stateBatch.WriteInt(view.Id);
            _stateBatch.WriteInt(_stateNumber);
            _stateBatch.WriteBytes(state);
        }
        SendStateBatch();
    }

    private void SendStateBatch()
    {
        if (_stateBatch.Length > 0) _link?.Send(0, _stateBatch.WrittenBytes, isReliable: false);
        _stateBatch.Clear();
    }
}
