using Fenwaith.Net;

namespace Fenwaith.Tests;

/// <summary>Several complete games that are connected to one server, each with a simulated player.</summary>
internal sealed class FriendsWorld : IDisposable
{
    private const int Port = 7, FramesBetweenLooks = 3;
    private const double Frame = 1 / 30.0, Longest = 120;

    private readonly string _people;
    private readonly MemoryNet _net;
    private readonly RoomServer _server;

    /// <param name="people">The skill of each player, as one letter per player.</param>
    public FriendsWorld(string people, int seed, int tier, bool hasPlatoon)
    {
        _people = people;
        _net = new(seed) { Delay = 0.04, Loss = 0.01 };
        _server = new(_net.Listen(Port), new() { Accounts = new UncheckedAccounts(), NewRoomName = _net.NewRoomName });
        Friends = [.. people.Select(static _ => new IsolatedGame())];
        for (var i = 0; i < people.Length; i++)
            Friends[i].Do(FriendActions.Start, (_net, Port, 100 * seed + i, tier, people[i], Platoon: hasPlatoon && i < 2 ? 1 : 0));
    }

    public IsolatedGame[] Friends { get; }

    /// <returns>The skills of both teams, such as "NV-V", and the games of the larger team.</returns>
    public (string Name, IsolatedGame[] Larger) Begin()
    {
        while (!Array.TrueForAll(Friends, static friend => friend.Ask(FriendActions.IsFighting)))
        {
            if (_net.Now > Longest) throw new TimeoutException("The battle hasn't begun in time.");
            Play();
        }
        foreach (var friend in Friends) friend.Do(FriendActions.Begin);
        var isA = Array.ConvertAll(Friends, static friend => friend.Ask(FriendActions.IsOnSideA));
        var isLargerA = 2 * isA.Count(static yes => yes) >= isA.Length;
        var lineUp = $"{Letters(isLargerA)}-{Letters(!isLargerA)}";
        return (lineUp, [.. Friends.Where((_, i) => isA[i] == isLargerA)]);

        string Letters(bool isTeamA) => string.Concat(_people.Where((_, i) => isA[i] == isTeamA));
    }

    /// <summary>Lets each player react to the battle, and then runs the frames until they react again.</summary>
    public void Play()
    {
        foreach (var friend in Friends) friend.Do(FriendActions.Play);
        for (var frame = 0; frame < FramesBetweenLooks; frame++)
        {
            _net.Now += Frame;
            _server.Step(_net.Now);
            foreach (var friend in Friends) friend.Do(FriendActions.Step, Frame);
        }
    }

    /// <summary>Returns the number of enemies that each player has destroyed.</summary>
    public int[] Destroyed() =>
        Array.ConvertAll(Friends, friend => Friends[^1].Ask(FriendActions.DestroyedBy, friend.Ask(FriendActions.Id)));

    public void Dispose()
    {
        foreach (var friend in Friends)
        {
            friend.Do(FriendActions.End);
            friend.Dispose();
        }
        _server.Dispose();
    }
}
