using Fenwaith.Net;

namespace Fenwaith.Tests;

/// <summary>A client that records the events it receives.</summary>
internal sealed class RoomGuest
{
    private readonly RoomWorld _world;
    private readonly string _name;

    public RoomGuest(RoomWorld world, string name)
    {
        (_world, _name) = (world, name);
        Client = new(new Tapped(world.Net, link => Link = link)) { PlayerName = name };
        Client.ConnectedToMaster += () => Told.Add("master");
        Client.JoinedLobby += () => Told.Add("lobby");
        Client.JoinedRoom += () => Told.Add("joined");
        Client.LeftRoom += () => Told.Add("left");
        Client.CreateFailed += (failure, _) => Told.Add($"create {failure}");
        Client.JoinFailed += (failure, _) => Told.Add($"join {failure}");
        Client.RandomJoinFailed += (failure, _) => Told.Add($"random {failure}");
        Client.ConnectFailed += cause => Told.Add($"failed {cause}");
        Client.ConnectionLost += cause => Told.Add($"lost {cause}");
        Client.Disconnected += () => Told.Add("disconnected");
        Client.PlayerJoined += player => Told.Add($"+{player.Name}");
        Client.PlayerLeft += player => Told.Add($"-{player.Name}");
        Client.PropertiesChanged += changes => Told.Add(string.Join(",", changes.Select(static change => $"{change.Key}={change.Value}")));
        Client.OwnershipRequested += (view, player) => Told.Add($"{player.Name} wants {view.Id}");
        Client.Instantiated += view =>
        {
            Told.Add($"made {view.Id}");
            view.Add(this);
            view.ReadsState = state => States.Add((view.Id, BitConverter.ToInt32(state)));
        };
    }

    public RoomClient Client { get; }
    public ILink? Link { get; private set; }
    public List<string> Told { get; } = [];
    public List<(int View, int Number)> States { get; } = [];

    /// <summary>The game is loading and doesn't step the client.</summary>
    public bool IsBusy { get; set; }

    public void Connect(string version = "1", bool autoJoinLobby = false, SignIn? signIn = null) => Client.Connect(new()
    {
        Version = version,
        Servers = [new("asia", "server", RoomWorld.Port + 1), new("eu", "server", RoomWorld.Port)],
        SignIn = signIn ?? SignIn.Player(AnyAccount.ClientVersion, _name),
        AutoJoinLobby = autoJoinLobby,
    });

    /// <summary>The events received since the last call.</summary>
    public string News()
    {
        var news = string.Join("; ", Told);
        Told.Clear();
        return news;
    }

    /// <summary>Sends a message that the client itself would never send.</summary>
    public void Send(Action<WireWriter> write)
    {
        var message = new WireWriter();
        write(message);
        Link!.Send(0, message.Written, reliable: true);
    }

    /// <summary>The connection is cut without a goodbye.</summary>
    public void Cut() => _world.Net.Cut(Link!);

    /// <summary>Like the game, ignores calls from players who have left.</summary>
    [RemoteCall]
    public void Say(string text, CallInfo info)
    {
        if (info.Sender != null) Told.Add(text);
    }

    [RemoteCall]
    public void Count(int number, CallInfo info) => Told.Add($"{info.Sender!.Name}#{number}");

    [RemoteCall]
    public void Fail() => throw new InvalidOperationException("second");
}
