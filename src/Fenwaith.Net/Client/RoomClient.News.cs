namespace Fenwaith.Net;

/// <summary>Queues received records and raises their events.</summary>
public sealed partial class RoomClient
{
    private readonly WireWriter _inbox = new();
    private int _taken, _known;

    /// <summary>A further event of the last record, which is raised before the next record is read.</summary>
    private Action? _next;

    /// <summary>
    /// Queues a note to this client itself, behind everything that has arrived. It is read in the next step at the earliest, because no
    /// event may be raised inside the call that causes it.
    /// </summary>
    private void Note(RecordKind record, byte what)
    {
        _inbox.Record(record);
        _inbox.Byte(what);
    }

    private void ForgetNews()
    {
        _inbox.Clear();
        _taken = 0;
        _known = 0;
        _next = null;
    }

    private void Deliver()
    {
        _known = _inbox.Length;
        while (!MustWait())
        {
            if (_next is { } next)
            {
                _next = null;
                next();
            }
            else if (_taken < _known) TakeRecord();
            else break;
        }
        if (_taken != _inbox.Length || _taken == 0) return;
        _inbox.Clear();
        _taken = 0;
    }

    private void TakeRecord()
    {
        var reader = new WireReader(_inbox.Written[_taken..]);
        switch ((RecordKind)reader.Byte())
        {
            case RecordKind.Welcome: TakeWelcome(reader); break;
            case RecordKind.Refused: TakeRefusal(reader); break;
            case RecordKind.NameChanged: TakeName(reader); break;
            case RecordKind.Joined: TakeRoom(reader); break;
            case RecordKind.Failed: TakeFailure(reader); break;
            case RecordKind.Left: TakeLeft(reader); break;
            case RecordKind.PlayerJoined: TakePlayer(reader); break;
            case RecordKind.PlayerLeft: TakePlayerLeft(reader); break;
            case RecordKind.Changed: TakeChanges(reader); break;
            case RecordKind.Created: TakeObject(reader); break;
            case RecordKind.Called: TakeCall(reader); break;
            case RecordKind.OwnerAsked: TakeOwnerAsked(reader); break;
            case RecordKind.OwnerIs: TakeOwner(reader); break;
            case RecordKind.State: TakeState(reader); break;
            case RecordKind.Ended: TakeEnd(reader); break;
            case RecordKind.NotNow: TakeNotNow(reader); break;
            default: GiveUp(); break;
        }
    }

    /// <summary>Moves on to the next record. This happens before any event is raised, because a handler may disconnect or throw.</summary>
    private bool Took(in WireReader reader)
    {
        if (reader.HasFailed) GiveUp();
        else _taken += reader.Position;
        return !reader.HasFailed;
    }

    /// <summary>Disconnects from a server that sends invalid records, as it seems to use another version of the protocol.</summary>
    private void GiveUp()
    {
        ForgetNews();
        EndLink(LossCause.WrongProtocol);
    }

    private void TakeWelcome(WireReader reader)
    {
        reader.Long();
        reader.Double();
        if (!Took(reader)) return;
        if (_toldName != PlayerName) SayName();
        ReachMaster();
    }

    private void ReachMaster()
    {
        State = ClientState.Master;
        _next = EnterLobby;
        ConnectedToMaster?.Invoke();
    }

    private void EnterLobby()
    {
        if (State != ClientState.Master || !_settings!.AutoJoinLobby) return;
        State = ClientState.Lobby;
        JoinedLobby?.Invoke();
    }

    private void TakeRefusal(WireReader reader)
    {
        _refusal = (LossCause)reader.Byte();
        Took(reader);
    }

    private void TakeEnd(WireReader reader)
    {
        var cause = (LossCause)reader.Byte();
        if (!Took(reader)) return;
        End(cause);
    }

    private void TakeNotNow(WireReader reader)
    {
        var request = (RecordKind)reader.Byte();
        if (!Took(reader)) return;
        TellFailure(request, RoomFailure.NotNow, "This client is already in a room, or not connected.");
    }

    private void TakeFailure(WireReader reader)
    {
        var failure = (RoomFailure)reader.Byte();
        var text = reader.Text();
        if (!Took(reader)) return;
        State = _settings!.AutoJoinLobby ? ClientState.Lobby : ClientState.Master;
        TellFailure(_request, failure, text);
    }

    private void TakeRoom(WireReader reader)
    {
        var room = new Room(reader.Text())
        {
            IsVisible = reader.Bool(),
            IsOpen = reader.Bool(),
            MaxPlayers = reader.Int(),
            LobbyKeys = reader.Keys(),
        };
        var me = reader.Int();
        for (var count = reader.Int(); count > 0 && !reader.HasFailed; count--)
        {
            var actor = reader.Int();
            room.Add(new(actor, reader.Text(), isMe: actor == me));
        }
        var properties = reader.Properties(most: ushort.MaxValue);
        if (!Took(reader)) return;
        foreach (var (key, value) in properties) room.Set(key, value);
        (Room, State, _made) = (room, ClientState.Room, 0);
        _next = TellJoined;
        PropertiesChanged?.Invoke(properties);
    }

    private void TellJoined() => JoinedRoom?.Invoke();

    private void TakeLeft(WireReader reader)
    {
        if (!Took(reader)) return;
        State = ClientState.Master;
        _next = TellMasterAgain;
        LeftRoom?.Invoke();
    }

    private void TellMasterAgain()
    {
        if (State == ClientState.Master) ReachMaster();
    }

    private void TakePlayer(WireReader reader)
    {
        var player = new Player(reader.Int(), reader.Text(), isMe: false);
        if (!Took(reader)) return;
        if (Room == null) return;
        Room.Add(player);
        PlayerJoined?.Invoke(player);
    }

    private void TakePlayerLeft(WireReader reader)
    {
        var actor = reader.Int();
        if (!Took(reader)) return;
        if (Room?.Find(actor) is not { } player) return;
        Room.Remove(player);
        foreach (var view in _objects)
        {
            if (view.Owner == player) view.Owner = null;
        }
        PlayerLeft?.Invoke(player);
    }

    private void TakeName(WireReader reader)
    {
        var actor = reader.Int();
        var name = reader.Text();
        if (!Took(reader)) return;
        if (Room?.Find(actor) is { } player) player.Name = name;
    }

    private void TakeChanges(WireReader reader)
    {
        var changes = reader.Properties();
        if (!Took(reader)) return;
        if (Room == null) return;
        foreach (var (key, value) in changes) Room.Set(key, value);
        PropertiesChanged?.Invoke(changes);
    }

    private void TakeObject(WireReader reader)
    {
        var (id, owner) = (reader.Int(), reader.Int());
        var isMadeHere = reader.Bool();
        var path = reader.Text();
        var (position, rotation) = (reader.Vector(), reader.Turn());
        var data = reader.Values();
        if (!Took(reader)) return;
        if (Room == null) return;
        if (!IsObjectPath(path))
        {
            Tell($"Can't create \"{path}\": only templates below {Wire.ObjectPaths} are allowed.");
            return;
        }
        Keep(new(this, id, Room.Find(owner))
        {
            Path = path,
            Position = position,
            Rotation = rotation,
            Data = data,
            IsMadeHere = isMadeHere,
        });
    }

    private void TakeCall(WireReader reader)
    {
        var (sender, id) = (reader.Int(), reader.Int());
        var method = reader.Text();
        var arguments = reader.Values();
        var time = reader.Double();
        if (!Took(reader)) return;
        if (Room != null && TryFind(id, out var view)) view.Receive(method, arguments, new(Room.Find(sender), view, time));
    }

    private void TakeOwnerAsked(WireReader reader)
    {
        var (id, actor) = (reader.Int(), reader.Int());
        if (!Took(reader)) return;
        if (TryFind(id, out var view) && Room?.Find(actor) is { } player) OwnershipRequested?.Invoke(view, player);
    }

    private void TakeOwner(WireReader reader)
    {
        var (id, actor) = (reader.Int(), reader.Int());
        if (!Took(reader)) return;
        if (Room != null && TryFind(id, out var view)) view.Owner = Room.Find(actor);
    }

    private void TakeState(WireReader reader)
    {
        var (id, number) = (reader.Int(), reader.Int());
        var state = reader.Bytes(Wire.StateBytes);
        if (!Took(reader)) return;
        if (Room == null || !TryFind(id, out var view) || view.IsOwnedHere || number <= view.NewestState) return;
        view.NewestState = number;
        view.ReadsState?.Invoke(state);
    }
}
