using Fenwaith.Net;

namespace Fenwaith.Server;

/// <summary>How far a profile has come. Two of one player are compared by it, the first difference decides.</summary>
public readonly record struct Standing(int Experience, int RankPoints, int Things, int Upgrades, int Gold)
{
    public static Standing Of(Profile profile) => new(
        profile.Whole(ProfileKeys.XP), profile.Whole(ProfileKeys.Vasks),
        profile.Keys.Count(key => key.EndsWith("uiP", StringComparison.Ordinal) || key.EndsWith("wuiwP", StringComparison.Ordinal)),
        profile.Keys.Where(IsLevel).Sum(profile.Whole), profile.Whole(ProfileKeys.Golds));

    /// <summary>"10101u0" to "10101u4" of a vehicle, "1010101wu0" of a weapon.</summary>
    private static bool IsLevel(string key) => key.Length > 2 && char.IsAsciiDigit(key[0])
        && (key[^2] == 'u' && key[^1] is >= '0' and <= '4' && (char.IsAsciiDigit(key[^3]) || key.EndsWith("wu0", StringComparison.Ordinal)));

    public bool IsBetterThan(Standing other) =>
        (Experience, RankPoints, Things, Upgrades, Gold).CompareTo((other.Experience, other.RankPoints, other.Things, other.Upgrades, other.Gold)) > 0;

    /// <summary>What never shrinks while a player goes on: a profile with less of it comes from a device that was away.</summary>
    public bool IsBehind(Standing stored) => (Experience, Things, Upgrades).CompareTo((stored.Experience, stored.Things, stored.Upgrades)) < 0;
}
