using Fenwaith.Net;

namespace Fenwaith.Tests;

/// <summary>A client that records the events it receives.</summary>
internal sealed class RecordingClient
{
    private readonly RoomSimulation _simulation;
    private readonly string _playerName;

    public RecordingClient(RoomSimulation simulation, string playerName)
    {
        (_simulation, _playerName) = (simulation, playerName);
        Client = new(new LinkCapturingNet(simulation.Network, link => Link = link)) { PlayerName = playerName };
        Client.ConnectedToMaster += () => Events.Add("master");
        Client.JoinedLobby += () => Events.Add("lobby");
        Client.JoinedRoom += () => Events.Add("joined");
        Client.LeftRoom += () => Events.Add("left");
        Client.CreateFailed += (failure, _) => Events.Add($"create {failure}");
        Client.JoinFailed += (failure, _) => Events.Add($"join {failure}");
        Client.RandomJoinFailed += (failure, _) => Events.Add($"random {failure}");
        Client.ConnectFailed += cause => Events.Add($"failed {cause}");
        Client.ConnectionLost += cause => Events.Add($"lost {cause}");
        Client.Disconnected += () => Events.Add("disconnected");
        Client.PlayerJoined += player => Events.Add($"+{player.Name}");
        Client.PlayerLeft += player => Events.Add($"-{player.Name}");
        Client.PropertiesChanged += changes =>
            Events.Add(string.Join(",", changes.Select(static change => $"{change.Key}={change.Value}")));
        Client.OwnershipRequested += (view, player) => Events.Add($"{player.Name} wants {view.Id}");
        Client.Instantiated += view =>
        {
            Events.Add($"made {view.Id}");
            view.AddBehaviour(this);
            view.ReadState = state => ReceivedStates.Add((view.Id, BitConverter.ToInt32(state)));
        };
    }

    public RoomClient Client { get; }
    public ILink? Link { get; private set; }
    public List<string> Events { get; } = [];
    public List<(int ViewId, int StateNumber)> ReceivedStates { get; } = [];

    /// <summary>Whether the game is frozen, as it is while loading a scene. A frozen game doesn't update its client.</summary>
    public bool IsFrozen { get; set; }

    public void Connect(string version = "1", bool autoJoinLobby = false, SignIn? signIn = null) => Client.Connect(new()
    {
        Version = version,
        Servers = [new("asia", "server", RoomSimulation.Port + 1), new("eu", "server", RoomSimulation.Port)],
        SignIn = signIn ?? SignIn.CreateForPlayer(UncheckedAccounts.ClientVersion, _playerName),
        AutoJoinLobby = autoJoinLobby,
    });

    /// <summary>Returns the events recorded since the previous call.</summary>
    public string TakeEvents()
    {
        var text = string.Join("; ", Events);
        Events.Clear();
        return text;
    }

    /// <summary>Sends a message that a real game would never send.</summary>
    public void SendMessage(Action<WireWriter> writeMessage)
    {
        var message = new WireWriter();
        writeMessage(message);
        Link!.Send(0, message.WrittenBytes, isReliable: true);
    }

    /// <summary>Cuts the connection without telling the server.</summary>
    public void CutConnection() => _simulation.Network.CutConnections(Link!);

    /// <summary>Records the text. Like the game, it ignores calls from players who have left the room.</summary>
    [RemoteCall]
    public void Say(string text, CallInfo info)
    {
        if (info.Sender != null) Events.Add(text);
    }

    [RemoteCall]
    public void Count(int number, CallInfo info) => Events.Add($"{info.Sender!.Name}#{number}");

    [RemoteCall]
    public void Fail() => throw new InvalidOperationException("second");
}
