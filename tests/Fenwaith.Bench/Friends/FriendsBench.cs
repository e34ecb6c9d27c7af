namespace Fenwaith.Tests;

/// <summary>
/// Simulates battles between friends on one server, in teams chosen by the game. PEOPLE=NVV sets the skill of each player: N is a newcomer,
/// L a learner and V a veteran. PLATOON=1 puts the first two players into a platoon, TIER=3 gives everyone a vehicle of the third tier, and
/// LEAVES=30 makes the first player leave after 30 seconds.
/// </summary>
internal sealed class FriendsBench : Bench
{
    private const double Longest = 1000;

    public override void Run(Report report)
    {
        var people = Environment.GetEnvironmentVariable("PEOPLE") ?? "NVV";
        var destroyed = new int[people.Length];
        SortedDictionary<string, (int Won, int Battles)> sides = [];
        foreach (var seed in Battles.Seeds)
        {
            using var world = new FriendsWorld(people, seed, Setting("TIER", 1), hasPlatoon: Setting("PLATOON", 0) == 1);
            var (name, larger) = world.Begin();
            var (isWon, seconds) = Fight(world, larger);
            var (won, battles) = sides.GetValueOrDefault(name);
            sides[name] = (won + (isWon ? 1 : 0), battles + 1);
            var own = world.Destroyed();
            for (var i = 0; i < own.Length; i++) destroyed[i] += own[i];
            var result = isWon ? "won" : "lost";
            Log.Info($"Battle {seed}: {name} {result} after {seconds:0} s, {string.Join(' ', own)} destroyed");
        }
        foreach (var (name, (won, battles)) in sides)
            report.Add($"{name}-won", won, $"of {battles} battles");
        for (var i = 0; i < people.Length; i++)
            report.Add($"destroyed-by-{people[i]}{i + 1}", (double)destroyed[i] / Battles.Seeds.Count(), "vehicles a battle");
    }

    /// <returns>Whether the larger team has won, and the duration of the battle in seconds.</returns>
    private static (bool IsWon, double Seconds) Fight(FriendsWorld world, IsolatedGame[] larger)
    {
        var (first, last) = (world.Friends[0], world.Friends[^1]);
        var (began, leaves) = (last.Ask(FriendActions.Now), Setting("LEAVES", 0));
        var seconds = 0.0;
        while (!last.Ask(FriendActions.IsOver) && seconds < Longest)
        {
            world.Play();
            if (leaves > 0 && seconds > leaves) first.Do(FriendActions.Leave);
            seconds = last.Ask(FriendActions.Now) - began;
        }
        world.Play();
        var hasLastWon = last.Ask(FriendActions.HasWon);
        return (larger.Contains(last) ? hasLastWon : last.Ask(FriendActions.HasLost), seconds);
    }
}
