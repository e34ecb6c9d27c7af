using Fenwaith.Net;

namespace Fenwaith.Tests;

/// <summary>Tests how long a battle waits for other online players before bots take the free places.</summary>
public sealed class AwaitedPlayerTests : IDisposable
{
    private static readonly RoomSettings _battleSettings = new()
    {
        Name = "battle",
        MaxPlayers = 3,
        Properties = { [RoomKeys.StartingList] = "" },
    };

    private readonly RoomSimulation _simulation = new(hostKey: "for hosts");
    private readonly RecordingClient _ann, _bob, _cid;

    public AwaitedPlayerTests() => (_ann, _bob, _cid) = (Connect("Ann"), Connect("Bob"), Connect("Cid"));

    public void Dispose() => _simulation.Dispose();

    [Fact]
    public void Battle_does_not_wait_when_all_online_players_are_in_the_room()
    {
        VisitMenu(_ann, _bob, _cid);
        Assert.True(WaitsForMorePlayers(_ann, _bob, _cid)); // friends may still be starting their games
        _simulation.Advance(BattleStart.OnlineGraceSeconds);
        for (var battle = 0; battle < 2; battle++)
        {
            Assert.True(WaitsForMorePlayers(_ann, _bob));
            Assert.False(WaitsForMorePlayers(_ann, _bob, _cid));
        }
        Assert.True(WaitsForMorePlayers(_ann, _bob, Connect("Ann"))); // Ann is connected twice, and Cid is missing
    }

    [Theory]
    [InlineData(false, BattleStart.OnlineGraceSeconds)]
    [InlineData(true, BattleStart.ResultsGraceSeconds)] // a player who reads the results usually joins the next battle
    public void Battle_waits_a_while_for_a_disconnected_player_and_again_when_they_return(bool hasPlayedBattle, int graceSeconds)
    {
        VisitMenu(_ann, _bob, _cid);
        if (hasPlayedBattle) PlayBattle(_ann, _bob, _cid);
        _cid.Client.Disconnect();
        _simulation.Advance(graceSeconds - 20);
        Assert.True(WaitsForMorePlayers(_ann, _bob));
        _simulation.Advance(20);
        Assert.False(WaitsForMorePlayers(_ann, _bob));
        _cid.Connect();
        _simulation.Advance(0.5);
        Assert.True(WaitsForMorePlayers(_ann, _bob));
    }

    [Fact]
    public void Battle_waits_when_the_menu_is_on_another_server_and_online_players_are_unknown()
    {
        _simulation.Advance(BattleStart.OnlineGraceSeconds);
        Assert.True(WaitsForMorePlayers(_ann, _bob, _cid));
    }

    [Fact]
    public void Battle_with_a_bot_host_still_waits_for_players()
    {
        VisitMenu(_ann, _bob, _cid);
        _simulation.AddClient("Bots").Connect(signIn: SignIn.CreateForBotHost("for hosts", "Bots"));
        _simulation.Advance(BattleStart.OnlineGraceSeconds + 1);
        Assert.True(WaitsForMorePlayers(_ann, _bob, _cid));
    }

    private RecordingClient Connect(string name)
    {
        var client = _simulation.AddClient(name);
        client.Connect();
        _simulation.Advance(0.5);
        return client;
    }

    private void VisitMenu(params ReadOnlySpan<RecordingClient> players)
    {
        foreach (var player in players) player.Client.JoinOrCreateRoom(new() { Name = Protocol.LobbyRoom });
        _simulation.Advance(0.5);
        foreach (var player in players) player.Client.LeaveRoom();
        _simulation.Advance(0.5);
    }

    /// <summary>Lets the given players join a battle's room and leave it again.</summary>
    /// <returns>Whether the battle waited for more players.</returns>
    private bool WaitsForMorePlayers(params RecordingClient[] players)
    {
        JoinRoom(players);
        var isWaiting = GetSecondsUntilBots() > 0;
        foreach (var player in players) player.Client.LeaveRoom();
        _simulation.Advance(0.5);
        return isWaiting;
    }

    private void JoinRoom(RecordingClient[] players)
    {
        foreach (var player in players)
        {
            // Until the members of a platoon have chosen their vehicles, their player names are just their nicknames.
            player.Client.PlayerName = PlayerNames.GetNick(player.Client.PlayerName);
            player.Client.JoinOrCreateRoom(_battleSettings);
            _simulation.Advance(0.5);
        }
        _ann.Client.Write(RoomKeys.BotsJoinAt, 1e9);
        _simulation.Advance(0.5);
        Assert.True(GetSecondsUntilBots() > 0); // bots have to match the players' vehicles, so none may join yet
        foreach (var player in players) player.Client.PlayerName = $"1_0.%$%.{player.Client.PlayerName}.%$%.";
        _simulation.Advance(0.5);
    }

    private double GetSecondsUntilBots() => _ann.Client.Room![RoomKeys.BotsJoinAt].Double - _ann.Client.SharedTime;

    private void PlayBattle(params RecordingClient[] players)
    {
        JoinRoom(players);
        _ann.Client.Write(new()
        {
            [RoomKeys.StartingList] = string.Join('\n', players.Select(static player => player.Client.PlayerName)),
            [RoomKeys.Result] = RoomKeys.Undecided,
            [RoomKeys.Objective] = 0,
            [RoomKeys.FlagA] = 0,
            [RoomKeys.FlagB] = 0,
        });
        _simulation.Advance(3); // the server updates its list of online players only every few seconds
        _ann.Client.LeaveRoom();
        _bob.Client.LeaveRoom();
        _simulation.Advance(0.5);
    }
}
