using System.Diagnostics.CodeAnalysis;

namespace Fenwaith.Net;

/// <summary>All views that a client has of networked objects, and of parts of the scene.</summary>
internal sealed class NetViews
{
    /// <summary>The views that can exchange messages: those of scenes and of the current room's objects.</summary>
    private readonly Dictionary<int, NetView> _viewsById = [];
    private readonly List<NetView> _objects = [];
    private readonly Dictionary<Type, RemoteMethod[]> _remoteMethods = [];
    private int _createdObjectCount; // how many objects this client has created in the current room

    public NetViews(Outbox outbox, Action<string> log)
    {
        Requests = new(this, outbox);
        Log = log;
    }

    /// <summary>Raised for each new object, whether this client or another one has created it.</summary>
    public event Action<NetView>? Instantiated;

    public ViewRequests Requests { get; }
    public Action<string> Log { get; }
    public Room? Room { get; private set; }

    /// <summary>All objects created since the last <see cref="ForgetObjects"/>, even in earlier rooms.</summary>
    public IReadOnlyList<NetView> Objects => _objects;

    public void EnterRoom(Room room)
    {
        Room = room;
        _createdObjectCount = 0;
    }

    /// <summary>Stops exchanging calls and states. The objects remain, so that the battle can go on.</summary>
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

    /// <summary>Whether an object is in the current room. An earlier one may have had the same id.</summary>
    public bool IsInRoom(NetView view) => _viewsById.GetValueOrDefault(view.Id) == view;

    public NetView? Instantiate(string path, Vector3 position, Quaternion rotation, ReadOnlySpan<Value> data)
    {
        var hasFreeViewId = _createdObjectCount < ViewIds.PerPlayer - 1; // the number 0 is never used
        if (Room == null || !IsObjectPath(path) || !hasFreeViewId)
        {
            Log($"Can't create \"{path}\" in {Room?.ToString() ?? "no room"}.");
            return null;
        }

        _createdObjectCount++;
        var id = ViewIds.Create(Room.LocalPlayer.Id, _createdObjectCount);
        var view = new NetView(this, id, Room.LocalPlayer)
        {
            TemplatePath = path,
            InitialPosition = position,
            InitialRotation = rotation,
            CreationData = data.ToArray(),
            IsLocallyCreated = true,
        };

        // Send this before the behaviours are set up. They may already send calls, which other clients can't handle
        // without the object.
        Requests.SendObject(view);
        AddObject(view);
        return view;
    }

    public void AddObject(NetView view)
    {
        _viewsById[view.Id] = view;
        _objects.Add(view);
        Instantiated?.Invoke(view);
    }

    /// <summary>Whether clients may create objects from the template with this path.</summary>
    public static bool IsObjectPath(string path) =>
        path.StartsWith(Protocol.ObjectPathPrefix, StringComparison.Ordinal);

    /// <summary>Returns the methods of a behaviour that other clients can call.</summary>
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

    private void DetachObjects()
    {
        foreach (var view in _objects) _viewsById.Remove(view.Id);
    }
}
