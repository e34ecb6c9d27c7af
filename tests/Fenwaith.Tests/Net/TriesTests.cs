using System.Net;
using Fenwaith.Net;

namespace Fenwaith.Tests;

public sealed class TriesTests
{
    /// <param name="address">With a place for a number.</param>
    /// <param name="most">What whoever guesses without a pause may find out in an hour.</param>
    [Theory]
    [InlineData("10.0.0.{0}", 1, 70)]
    [InlineData("10.0.0.{0}", 250, 250 * 66)]
    [InlineData("2001:db8:0:1::{0}", 250, 70)] // one house has as many of them as it likes
    public void Guesses_get_nowhere_and_keep_no_owner_out(string address, int guessers, int most)
    {
        var clock = new HandClock();
        var tries = new Tries(clock);
        var homes = Enumerable.Range(1, guessers).Select(Home).ToArray();
        var owner = IPAddress.Parse("192.0.2.1");
        var guesses = 0;
        for (var second = 0; second < 3600; second++)
        {
            clock.Now += TimeSpan.FromSeconds(1);
            guesses += homes.Count(home => tries.MayTry("password", home));
            if (second % 60 != 30) continue;
            Assert.True(tries.MayTry("password", owner));
            tries.Forgive("password", owner);
        }
        Assert.InRange(guesses, 1, most);

        IPAddress Home(int number) => IPAddress.Parse(string.Format(CultureInfo.InvariantCulture, address, number));
    }

    [Fact]
    public void A_wait_is_no_longer_when_the_calendar_is_set_back()
    {
        var clock = new HandClock();
        var tries = new Tries(clock) { FreeTries = 1 };
        Assert.True(tries.MayTry("password", IPAddress.Loopback));
        Assert.False(tries.MayTry("password", IPAddress.Loopback));
        clock.Now += tries.FirstWait;
        clock.Correction = TimeSpan.FromHours(-2);
        Assert.True(tries.MayTry("password", IPAddress.Loopback));
    }
}
