using System.Diagnostics.CodeAnalysis;

namespace Fenwaith.Net;

/// <summary>
/// A client's views, and the room that connects them with those of other clients. Exchanges their remote calls, states and owners. Each
/// Handle method returns false if the record is invalid.
/// </summary>
internal sealed class NetViews(ServerConnection connection, Inbox inbox, Action<string> log)
{
    private readonly Dictionary<int, NetView> _viewsById = [];
    private readonly Dictionary<Type, RemoteMethod[]> _remoteMethods = [];
    private readonly List<NetView> _objects = [];
    private readonly StateSender _stateSender = new(connection);
    private int _createdObjectCount;

    public event Action<NetView>? Instantiated;
    public event Action<NetView, Player>? OwnershipRequested;

    /// <summary>The room that the client is in, or null.</summary>
    public Room? Room { get; private set; }

    /// <summary>All objects created since the last <see cref="ForgetObjects"/>, in this room or an earlier one.</summary>
    public IReadOnlyList<NetView> Objects => _objects;

    public void EnterRoom(Room room)
    {
        Room = room;
        _createdObjectCount = 0;
    }

    /// <summary>Stops exchanging calls and states. The objects remain, so that the battle can go on without a connection.</summary>
    public void LeaveRoom()
    {
        Room = null;
        DetachObjects();
    }

    public void ForgetObjects()
    {
        DetachObjects();
        _objects.Clear();
    }

    public NetView AddSceneView(int id) => _viewsById[id] = new(this, id, owner: null);

    public bool TryFind(int id, [NotNullWhen(true)] out NetView? view) => _viewsById.TryGetValue(id, out view);

    public NetView? Instantiate(string path, Vector3 position, Quaternion rotation, ReadOnlySpan<Value> data)
    {
        if (Room == null || !IsObjectPath(path) || _createdObjectCount == Protocol.ViewIdsPerPlayer - 1)
        {
            log($"Can't create \"{path}\" in {Room?.ToString() ?? "no room"}.");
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
        var record = connection.BeginRecord(RecordKind.Instantiate);
        record.WriteInt(view.Id);
        record.WriteText(path);
        record.WriteVector(position);
        record.WriteRotation(rotation);
        record.WriteValues(data);
        // Queued before the behaviours are set up, because they may already send calls, which other clients can't handle without the
        // object.
        connection.EndRecord();
        AddObject(view);
        return view;
    }

    /// <summary>Sends the states of this client's objects if they are due.</summary>
    public void SendStates()
    {
        if (Room == null || !_stateSender.TryBegin()) return;
        // A view's code may leave the room.
        for (var i = 0; i < _objects.Count && Room != null; i++)
        {
            var view = _objects[i];
            if (view is { IsLocallyOwned: true, WriteState: { } writeState } && _viewsById.GetValueOrDefault(view.Id) == view)
                _stateSender.Add(view, writeState());
        }
        _stateSender.Send();
    }

    public void SendCall(NetView view, int targetPlayerId, string method, ReadOnlySpan<Value> arguments)
    {
        // Battles keep running while the connection is lost. Calls made during that time are dropped.
        if (Room == null) return;
        var record = connection.BeginRecord(RecordKind.Call);
        record.WriteInt(view.Id);
        record.WriteInt(targetPlayerId);
        record.WriteText(method);
        record.WriteValues(arguments);
        connection.EndRecord();
    }

    public void RequestOwnership(NetView view) => SendViewId(RecordKind.RequestOwnership, view);

    public void AllowTakeover(NetView view) => SendViewId(RecordKind.AllowTakeover, view);

    public void TransferOwnership(NetView view, Player player)
    {
        if (Room == null) return;
        var record = connection.BeginRecord(RecordKind.TransferOwnership);
        record.WriteInt(view.Id);
        record.WriteInt(player.Id);
        connection.EndRecord();
    }

    /// <summary>The methods of a behaviour that other clients can call. They are only searched once for each type.</summary>
    public RemoteMethod[] GetRemoteMethods(Type type) =>
        _remoteMethods.TryGetValue(type, out var methods) ? methods : _remoteMethods[type] = RemoteMethod.FindRemoteMethods(type);

    public void WriteLog(string text) => log(text);

    public void OnPlayerLeft(Player player)
    {
        foreach (var view in _objects)
        {
            if (view.Owner == player) view.Owner = null;
        }
    }

    public bool HandleCreated(WireReader reader)
    {
        var (viewId, ownerId) = (reader.ReadInt(), reader.ReadInt());
        var isLocallyCreated = reader.ReadBool();
        var path = reader.ReadText();
        var (position, rotation) = (reader.ReadVector(), reader.ReadRotation());
        var data = reader.ReadValues();
        if (!inbox.TryFinish(reader)) return false;
        if (Room == null) return true;
        if (!IsObjectPath(path))
        {
            log($"Can't create \"{path}\": only templates below {Protocol.ObjectPathPrefix} are allowed.");
            return true;
        }
        AddObject(new(this, viewId, Room.Find(ownerId))
        {
            Path = path,
            Position = position,
            Rotation = rotation,
            CreationData = data,
            IsLocallyCreated = isLocallyCreated,
        });
        return true;
    }

    public bool HandleCalled(WireReader reader)
    {
        var (senderId, viewId) = (reader.ReadInt(), reader.ReadInt());
        var method = reader.ReadText();
        var arguments = reader.ReadValues();
        var time = reader.ReadDouble();
        if (!inbox.TryFinish(reader)) return false;
        if (Room != null && TryFind(viewId, out var view)) view.ReceiveCall(method, arguments, new(Room.Find(senderId), view, time));
        return true;
    }

    public bool HandleOwnershipRequested(WireReader reader)
    {
        var (viewId, playerId) = (reader.ReadInt(), reader.ReadInt());
        if (!inbox.TryFinish(reader)) return false;
        if (TryFind(viewId, out var view) && Room?.Find(playerId) is { } player) OwnershipRequested?.Invoke(view, player);
        return true;
    }

    public bool HandleOwnerChanged(WireReader reader)
    {
        var (viewId, playerId) = (reader.ReadInt(), reader.ReadInt());
        if (!inbox.TryFinish(reader)) return false;
        if (Room != null && TryFind(viewId, out var view)) view.Owner = Room.Find(playerId);
        return true;
    }

    public bool HandleState(WireReader reader)
    {
        var (viewId, stateNumber) = (reader.ReadInt(), reader.ReadInt());
        var state = reader.ReadBytes(Protocol.MaxStateBytes);
        if (!inbox.TryFinish(reader)) return false;
        if (Room == null || !TryFind(viewId, out var view) || view.IsLocallyOwned || stateNumber <= view.NewestStateNumber) return true;
        view.NewestStateNumber = stateNumber;
        view.ReadState?.Invoke(state);
        return true;
    }

    private static bool IsObjectPath(string path) => path.StartsWith(Protocol.ObjectPathPrefix, StringComparison.Ordinal);

    private void AddObject(NetView view)
    {
        _viewsById[view.Id] = view;
        _objects.Add(view);
        Instantiated?.Invoke(view);
    }

    private void DetachObjects()
    {
        foreach (var view in _objects) _viewsById.Remove(view.Id);
    }

    private void SendViewId(RecordKind kind, NetView view)
    {
        if (Room == null) return;
        connection.BeginRecord(kind).WriteInt(view.Id);
        connection.EndRecord();
    }
}
