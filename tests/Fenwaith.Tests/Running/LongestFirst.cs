using Xunit.Sdk;
using Xunit.v3;

namespace Fenwaith.Tests;

/// <summary>
/// Starts the slowest test classes first. Otherwise one of them might run alone at the end, while the other cores are idle.
/// </summary>
public sealed class LongestFirst : ITestCollectionOrderer
{
    private static readonly string[] _slowClasses =
    [
        nameof(ClanWarTests), nameof(NewcomerTests), nameof(PaidRequestTests), nameof(ChatAndPlatoonTests), nameof(WholeBattleTests),
        nameof(PlatoonTests), nameof(SwitchAccountTests), nameof(ProfileStoreTests),
    ];

    public IReadOnlyCollection<T> OrderTestCollections<T>(IReadOnlyCollection<T> testCollections) where T : ITestCollection =>
        [.. testCollections.OrderByDescending(static tests =>
            _slowClasses.Any(name => IsOf(tests, name)))];

    private static bool IsOf(ITestCollection tests, string name) =>
        tests.TestCollectionDisplayName.Contains($".{name} ", StringComparison.Ordinal);
}
