using System.Diagnostics.CodeAnalysis;

namespace Fenwaith.Net;

/// <summary>
/// A client's views, which exchange remote calls, states and owners with those of the other clients in the room. A view is this client's
/// end of a networked object, or of a part of the scene that exists on all clients.
/// </summary>
/// <remarks>If a received record is invalid, a Handle method does nothing, and the caller sees that the reader has failed.</remarks>
internal sealed class NetViews(ServerConnection connection, Inbox inbox, Action<string> log)
{
    /// <summary>The views that can exchange messages: those of scenes, and those of the current room's objects.</summary>
    private readonly Dictionary<int, NetView> _viewsById = [];
    private readonly List<NetView> _objects = [];
    private readonly Dictionary<Type, RemoteMethod[]> _remoteMethods = [];
    private readonly StateSender _stateSender = new(connection);
    private int _createdObjectCount;

    public event Action<NetView>? Instantiated;
    public event Action<NetView, Player>? OwnershipRequested;

    /// <summary>The room that the client is in, or null.</summary>
    public Room? Room { get; private set; }

    /// <summary>All objects created since the last <see cref="ForgetObjects"/>, in this room or an earlier one.</summary>
    public IReadOnlyList<NetView> Objects => _objects;

    /// <summary>Writes a line to the game's log.</summary>
    public Action<string> Log => log;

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
        var hasFreeViewId = _createdObjectCount < Protocol.ViewIdsPerPlayer - 1; // the number 0 is never used
        if (Room == null || !IsObjectPath(path) || !hasFreeViewId)
        {
            log($"Can't create \"{path}\" in {Room?.ToString() ?? "no room"}.");
            return null;
        }
        _createdObjectCount++;
        var id = Protocol.GetViewId(Room.LocalPlayer.Id, _createdObjectCount);
        var view = new NetView(this, id, Room.LocalPlayer)
        {
            TemplatePath = path,
            InitialPosition = position,
            InitialRotation = rotation,
            CreationData = data.ToArray(),
            IsLocallyCreated = true,
        };
        // Send this before the behaviours are set up. They may already send calls, which other clients can't handle without the object.
        SendObject(view);
        AddObject(view);
        return view;
    }

    /// <summary>Sends the states of this client's objects if they are due.</summary>
    public void SendStates()
    {
        if (Room == null || !_stateSender.TryBegin()) return;
        for (var i = 0; i < _objects.Count; i++)
        {
            var view = _objects[i];
            var isInRoom = _viewsById.GetValueOrDefault(view.Id) == view; // an object of an earlier room may have had the same id
            if (isInRoom && view is { IsLocallyOwned: true, WriteState: { } writeState }) _stateSender.Add(view, writeState());
            if (Room == null) break; // the game has left the room while it was writing the state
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
        connection.Send(record);
    }

    /// <summary>Sends a request that only names an object, such as the one for its ownership.</summary>
    public void SendRequest(RecordKind kind, NetView view)
    {
        if (Room == null) return;
        var record = connection.BeginRecord(kind);
        record.WriteInt(view.Id);
        connection.Send(record);
    }

    public void TransferOwnership(NetView view, Player player)
    {
        if (Room == null) return;
        var record = connection.BeginRecord(RecordKind.TransferOwnership);
        record.WriteInt(view.Id);
        record.WriteInt(player.Id);
        connection.Send(record);
    }

    /// <summary>The methods of a behaviour that other clients can call. They are only searched once for each type.</summary>
    public RemoteMethod[] GetRemoteMethods(Type type)
    {
        if (_remoteMethods.TryGetValue(type, out var knownMethods)) return knownMethods;
        return _remoteMethods[type] = RemoteMethod.FindRemoteMethods(type);
    }

    public void OnPlayerLeft(Player player)
    {
        foreach (var view in _objects)
            if (view.Owner == player) view.Owner = null;
    }

    public void HandleObjectCreated(ref WireReader reader)
    {
        var (viewId, ownerId) = (reader.ReadInt(), reader.ReadInt());
        var isLocallyCreated = reader.ReadBool();
        var path = reader.ReadText();
        var (position, rotation) = (reader.ReadVector(), reader.ReadRotation());
        var data = reader.ReadValues();
        if (!inbox.TryFinishRecord(reader)) return;
        if (Room == null) return;
        if (!IsObjectPath(path))
        {
            log($"Can't create \"{path}\": only templates below {Protocol.ObjectPathPrefix} are allowed.");
            return;
        }
        AddObject(new(this, viewId, Room.Find(ownerId))
        {
            TemplatePath = path,
            InitialPosition = position,
            InitialRotation = rotation,
            CreationData = data,
            IsLocallyCreated = isLocallyCreated,
        });
    }

    public void HandleCall(ref WireReader reader)
    {
        var (senderId, viewId) = (reader.ReadInt(), reader.ReadInt());
        var method = reader.ReadText();
        var arguments = reader.ReadValues();
        var time = reader.ReadDouble();
        if (!inbox.TryFinishRecord(reader)) return;
        if (Room != null && TryFind(viewId, out var view)) view.ReceiveCall(method, arguments, new(Room.Find(senderId), view, time));
    }

    public void HandleOwnershipRequested(ref WireReader reader)
    {
        var (viewId, playerId) = (reader.ReadInt(), reader.ReadInt());
        if (!inbox.TryFinishRecord(reader)) return;
        if (TryFind(viewId, out var view) && Room?.Find(playerId) is { } player) OwnershipRequested?.Invoke(view, player);
    }

    public void HandleOwnerChanged(ref WireReader reader)
    {
        var (viewId, playerId) = (reader.ReadInt(), reader.ReadInt());
        if (!inbox.TryFinishRecord(reader)) return;
        if (Room != null && TryFind(viewId, out var view)) view.Owner = Room.Find(playerId);
    }

    public void HandleState(ref WireReader reader)
    {
        var (viewId, stateNumber) = (reader.ReadInt(), reader.ReadInt());
        var state = reader.ReadBytes(Protocol.MaxStateBytes);
        if (!inbox.TryFinishRecord(reader)) return;
        if (Room == null || !TryFind(viewId, out var view) || view.IsLocallyOwned) return;
        if (stateNumber <= view.NewestStateNumber) return; // a newer state has overtaken this one
        view.NewestStateNumber = stateNumber;
        view.ReadState?.Invoke(state);
    }

    private static bool IsObjectPath(string path) => path.StartsWith(Protocol.ObjectPathPrefix, StringComparison.Ordinal);

    private void SendObject(NetView view)
    {
        var record = connection.BeginRecord(RecordKind.Instantiate);
        record.WriteInt(view.Id);
        record.WriteText(view.TemplatePath);
        record.WriteVector(view.InitialPosition);
        record.WriteRotation(view.InitialRotation);
        record.WriteValues([.. view.CreationData]);
        connection.Send(record);
    }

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
}
