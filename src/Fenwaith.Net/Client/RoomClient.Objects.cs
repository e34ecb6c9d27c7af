using System.Diagnostics.CodeAnalysis;

namespace Fenwaith.Net;

/// <summary>Networked objects, their calls and their states.</summary>
public sealed partial class RoomClient
{
    private const double StateSeconds = 0.2;

    private readonly Dictionary<int, NetView> _views = [];
    private readonly Dictionary<Type, RemoteMethod[]> _remoteMethods = [];
    private readonly List<NetView> _objects = [];
    private readonly WireWriter _states = new(Wire.LooseBytes);
    private double _nextStates, _statesSent;
    private int _made, _stateNumber;

    /// <summary>
    /// An object is in the room: the game makes its node, sets <see cref="NetView.Subject"/> and adds its behaviours. For an own
    /// object it comes inside <see cref="Instantiate"/>, for others in the order in which they were made.
    /// </summary>
    public event Action<NetView>? Instantiated;

    /// <summary>A player asks to drive an object.</summary>
    public event Action<NetView, Player>? OwnershipRequested;

    /// <summary>All objects since the last <see cref="ForgetObjects"/>, also when their room is left or lost.</summary>
    public IReadOnlyList<NetView> Objects => _objects;

    /// <summary>Makes an object that this client drives, here at once and then at all others, also at those who join later.</summary>
    /// <param name="path">A template below <see cref="Wire.ObjectPaths"/>.</param>
    public NetView? Instantiate(string path, Vector3 position, Quaternion rotation, params ReadOnlySpan<Value> data)
    {
        if (Room == null || !IsObjectPath(path) || _made == Wire.ViewsOfPlayer - 1)
        {
            Tell($"Can't make \"{path}\" in {Room?.ToString() ?? "no room"}.");
            return null;
        }
        var id = Room.Me.Actor * Wire.ViewsOfPlayer + ++_made;
        var view = new NetView(this, id, Room.Me)
        {
            Path = path,
            Position = position,
            Rotation = rotation,
            Data = data.ToArray(),
            IsMadeHere = true,
        };
        var draft = Draft(RecordKind.Instantiate);
        draft.Int(view.Id);
        draft.Text(path);
        draft.Vector(position);
        draft.Turn(rotation);
        draft.Values(data);
        // Others hear of it before anything that its own behaviours say while they are set up.
        Commit();
        Keep(view);
        return view;
    }

    /// <summary>A view that is placed in a scene, the same on every client; anybody in the room may call through it.</summary>
    /// <param name="id">From 1 to 999.</param>
    public NetView PlaceView(int id) => _views[id] = new(this, id, owner: null);

    /// <summary>
    /// Forgets all objects on this client only, so that a room that is joined again can bring them anew.
    /// The game removes their nodes.
    /// </summary>
    public void ForgetObjects()
    {
        foreach (var view in _objects) _views.Remove(view.Id);
        _objects.Clear();
    }

    public bool TryFind(int id, [NotNullWhen(true)] out NetView? view) => _views.TryGetValue(id, out view);

    internal RemoteMethod[] RemoteMethodsOf(Type type) =>
        _remoteMethods.TryGetValue(type, out var methods) ? methods : _remoteMethods[type] = RemoteMethod.Of(type);

    internal void Call(NetView view, int target, string method, ReadOnlySpan<Value> arguments)
    {
        // Battles call on while the connection is lost; such calls are just not heard.
        if (Room == null) return;
        var draft = Draft(RecordKind.Call);
        draft.Int(view.Id);
        draft.Int(target);
        draft.Text(method);
        draft.Values(arguments);
        Commit();
    }

    internal void AskOwner(NetView view)
    {
        if (Room == null) return;
        Draft(RecordKind.AskOwner).Int(view.Id);
        Commit();
    }

    internal void Bequeath(NetView view)
    {
        if (Room == null) return;
        Draft(RecordKind.Bequeath).Int(view.Id);
        Commit();
    }

    internal void GiveOwner(NetView view, Player player)
    {
        if (Room == null) return;
        var draft = Draft(RecordKind.GiveOwner);
        draft.Int(view.Id);
        draft.Int(player.Actor);
        Commit();
    }

    private static bool IsObjectPath(string path) => path.StartsWith(Wire.ObjectPaths, StringComparison.Ordinal);

    private void Keep(NetView view)
    {
        _views[view.Id] = view;
        _objects.Add(view);
        Instantiated?.Invoke(view);
    }

    /// <summary>
    /// Tells the others, when it is due, how the objects are that this client drives. Called once they have moved in a frame: if their
    /// states waited for the next one, a slow machine would tell them a tenth of a second late.
    /// </summary>
    public void SendStates()
    {
        if (Room == null || _now < _nextStates) return;
        _nextStates = After(_nextStates, StateSeconds);
        _stateNumber += Math.Max(1, (int)Math.Round((_now - _statesSent) / StateSeconds));
        _statesSent = _now;
        for (var i = 0; i < _objects.Count && Room != null; i++)
        {
            var view = _objects[i];
            if (!view.IsOwnedHere || view.WritesState == null || _views.GetValueOrDefault(view.Id) != view) continue;
            var state = view.WritesState();
            if (state.IsEmpty) continue;
            if (state.Length > Wire.StateBytes)
                throw new InvalidOperationException($"The state of {view} has {state.Length} bytes, more than {Wire.StateBytes}.");
            if (_states.Length + state.Length + 11 > Wire.LooseBytes) SendLoose();
            _states.Record(RecordKind.State);
            _states.Int(view.Id);
            _states.Int(_stateNumber);
            _states.Bytes(state);
        }
        SendLoose();
    }

    private void SendLoose()
    {
        if (_states.Length > 0) _link?.Send(0, _states.Written, reliable: false);
        _states.Clear();
    }
}
