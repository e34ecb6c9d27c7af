namespace Fenwaith.Net;

/// <summary>A room on the server: its members, its properties, and objects such as vehicles.</summary>
internal sealed class ServerRoom
{
    private const int MaxUncrowdedMembers = 100;

    private readonly RoomProperties _properties = new();
    private int _lastPlayerId;

    public ServerRoom(string version, RoomSettings settings, bool isForBattle)
    {
        Version = version;
        Settings = settings;
        BattleSetup = new(_properties);
        Referee = isForBattle ? new(this) : null;
    }

    public string Version { get; }
    public RoomSettings Settings { get; }
    public string Name => Settings.Name;

    /// <summary>Checks what players do in a battle, and before it; null for chat rooms.</summary>
    public Referee? Referee { get; }

    public IReadOnlyDictionary<string, Value> Properties => _properties.Values;
    public BattleSetup BattleSetup { get; } // only used in rooms for a battle

    /// <summary>The clients in the room, in the order in which they have joined.</summary>
    public List<ClientSession> Members { get; } = [];

    /// <summary>The client that makes decisions for the whole room. Don't ask for it while the room is empty.</summary>
    public ClientSession Master => Members[0];

    /// <summary>The room's objects in order of their creation, in which new members receive them.</summary>
    public OrderedDictionary<int, RoomObject> Objects { get; } = [];
    public bool IsMenu => Settings.Name == Protocol.LobbyRoom;

    /// <summary>Whether separate messages for each event would overload slow connections.</summary>
    public bool IsCrowded => Members.Count > MaxUncrowdedMembers;

    /// <summary>When the last member left. The room may have been used again since.</summary>
    public double EmptySince { get; private set; }

    /// <summary>Whether the room stays open while it is empty, because its creator is fetching a teammate.</summary>
    public bool IsKeptForTeammate { get; set; }

    /// <summary>Whether random joins can find the room. They look for battles that haven't begun.</summary>
    public bool IsSearchable
    {
        get
        {
            var isFullSize = Settings.MaxPlayers >= RoomKeys.MaxParticipants;
            if (!Settings.IsVisible || !Settings.IsOpen || !isFullSize) return false;
            var isWaitingForBattle = Referee is { HasBegun: false };
            if (!isWaitingForBattle || BattleSetup.IsWar || BattleSetup.HasReservedSlots) return false;
            return Members.Count > 0 || IsKeptForTeammate;
        }
    }

    public ClientSession? Find(int playerId) => Members.Find(member => member.PlayerId == playerId);

    /// <summary>The name that others see. In the menu, it is only the nick, which saves traffic.</summary>
    public string GetVisibleName(ClientSession member) => IsMenu ? PlayerNames.GetNick(member.Name) : member.Name;

    public void AddMember(ClientSession session, double now)
    {
        Members.Add(session);
        _lastPlayerId++;
        session.EnterRoom(this, _lastPlayerId, now);
    }

    /// <summary>Removes a member. Nobody owns its objects any more, until another member takes them over.</summary>
    public void RemoveMember(ClientSession session, double now)
    {
        Members.Remove(session);
        session.LeaveRoom();
        if (Members.Count == 0) EmptySince = now;
        var keepsObjects = Referee != null || Settings.KeepsObjects; // in battles, they always stay
        for (var i = Objects.Count - 1; i >= 0; i--)
        {
            var roomObject = Objects.GetAt(i).Value;
            if (roomObject.OwnerId != session.PlayerId) continue;
            roomObject.RemoveOwner();
            if (!keepsObjects) Objects.RemoveAt(i);
        }
    }

    /// <summary>Whether there is a free slot. That of the client's own lost connection counts as free.</summary>
    public bool HasFreeSlot(ClientSession? previousSession)
    {
        var otherMembers = previousSession?.Room == this ? Members.Count - 1 : Members.Count;
        return otherMembers < Settings.MaxPlayers;
    }

    public bool CanAddObject(string creator) =>
        Objects.Count < Protocol.MaxRoomObjects
        && Objects.Values.Count(roomObject => roomObject.Creator == creator) < Protocol.MaxPlayerObjects;

    /// <summary>Whether a random join that asks for these property values can find the room.</summary>
    public bool Matches(Dictionary<string, Value> expectedValues)
    {
        foreach (var key in expectedValues.Keys)
            if (!Settings.LobbyKeys.Contains(key)) return false;
        return HasValues(expectedValues);
    }

    public bool HasValues(Dictionary<string, Value> expectedValues) => _properties.HaveValues(expectedValues);

    /// <summary>Writes properties, unless there would be too many. Doesn't check who may write what.</summary>
    public bool TryWrite(string user, Dictionary<string, Value> changes) => _properties.TryWrite(user, changes);
}
