using System.Net;
using Fenwaith.Net;

namespace Fenwaith.Tests;

public sealed class GuessLimiterTests
{
    /// <param name="address">The guessers' IP address, with a placeholder for the number of each guesser.</param>
    /// <param name="most">The maximum number of guesses that they may make together in an hour of constant guessing.</param>
    [Theory]
    [InlineData("10.0.0.{0}", 1, 70)]
    [InlineData("10.0.0.{0}", 250, 250 * 66)]
    [InlineData("2001:db8:0:1::{0}", 250, 70)] // a household has a large range of IPv6 addresses
    public void Password_guesses_are_limited_per_household_and_the_owner_can_sign_in(string address, int guessers, int most)
    {
        var clock = new ManualClock();
        var tries = new GuessLimiter(clock);
        var homes = Enumerable.Range(1, guessers).Select(Home).ToArray();
        var owner = IPAddress.Parse("192.0.2.1");
        var guesses = 0;
        for (var second = 0; second < 3600; second++)
        {
            clock.Now += TimeSpan.FromSeconds(1);
            guesses += homes.Count(home => tries.MayTry("password", home));
            if (second % 60 != 30) continue;
            Assert.True(tries.MayTry("password", owner));
            tries.Reset("password", owner);
        }
        Assert.InRange(guesses, 1, most);

        IPAddress Home(int number) => IPAddress.Parse(string.Format(CultureInfo.InvariantCulture, address, number));
    }

    [Fact]
    public void Waiting_time_does_not_grow_when_the_clock_is_set_back()
    {
        var clock = new ManualClock();
        var tries = new GuessLimiter(clock) { FreeTries = 1 };
        Assert.True(tries.MayTry("password", IPAddress.Loopback));
        Assert.False(tries.MayTry("password", IPAddress.Loopback));
        clock.Now += tries.FirstWait;
        clock.Correction = TimeSpan.FromHours(-2);
        Assert.True(tries.MayTry("password", IPAddress.Loopback));
    }
}
