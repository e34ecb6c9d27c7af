using System.Net;
using Fenwaith.Net;

namespace Fenwaith.Tests;

public sealed class GuessLimiterTests
{
    /// <param name="addressFormat">The format of the guessers' IP addresses, with a placeholder for each guesser's number.</param>
    /// <param name="maxGuesses">The maximum number of guesses that they may make together in an hour of constant guessing.</param>
    [Theory]
    [InlineData("10.0.0.{0}", 1, 70)]
    [InlineData("10.0.0.{0}", 250, 250 * 66)]
    [InlineData("2001:db8:0:1::{0}", 250, 70)] // a household has a large range of IPv6 addresses
    public void Password_guesses_are_limited_per_household_and_the_owner_can_sign_in(string addressFormat, int guesserCount, int maxGuesses)
    {
        var clock = new ManualClock();
        var guessLimiter = new GuessLimiter(clock);
        var guesserAddresses = Enumerable.Range(1, guesserCount).Select(CreateAddress).ToArray();
        var ownerAddress = IPAddress.Parse("192.0.2.1");
        var guessCount = 0;
        for (var second = 0; second < 3600; second++)
        {
            clock.Now += TimeSpan.FromSeconds(1);
            guessCount += guesserAddresses.Count(guesserAddress => guessLimiter.TryStartAttempt("password", guesserAddress));
            if (second % 60 != 30) continue;
            Assert.True(guessLimiter.TryStartAttempt("password", ownerAddress));
            guessLimiter.Reset("password", ownerAddress);
        }
        Assert.InRange(guessCount, 1, maxGuesses);

        IPAddress CreateAddress(int number) => IPAddress.Parse(string.Format(CultureInfo.InvariantCulture, addressFormat, number));
    }

    [Fact]
    public void Waiting_time_does_not_grow_when_the_clock_is_set_back()
    {
        var clock = new ManualClock();
        var guessLimiter = new GuessLimiter(clock) { FreeAttempts = 1 };
        Assert.True(guessLimiter.TryStartAttempt("password", IPAddress.Loopback));
        Assert.False(guessLimiter.TryStartAttempt("password", IPAddress.Loopback));
        clock.Now += guessLimiter.FirstWait;
        clock.SystemClockOffset = TimeSpan.FromHours(-2);
        Assert.True(guessLimiter.TryStartAttempt("password", IPAddress.Loopback));
    }
}
