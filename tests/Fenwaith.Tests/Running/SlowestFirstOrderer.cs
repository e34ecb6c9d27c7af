using Xunit.Sdk;
using Xunit.v3;

namespace Fenwaith.Tests;

/// <summary>
/// Starts the slowest test classes first. Otherwise one of them might run alone at the end, while the other cores are idle.
/// </summary>
public sealed class SlowestFirstOrderer : ITestCollectionOrderer
{
    private static readonly string[] _slowTestClasses =
    [
        nameof(ClanWarTests), nameof(NewPlayerTests), nameof(PaidRequestTests), nameof(ChatAndPlatoonTests), nameof(WholeBattleTests),
        nameof(PlatoonTests), nameof(SwitchAccountTests), nameof(ProfileStoreTests),
    ];

    public IReadOnlyCollection<T> OrderTestCollections<T>(IReadOnlyCollection<T> testCollections) where T : ITestCollection =>
        [.. testCollections.OrderByDescending(static testCollection =>
            _slowTestClasses.Any(className => ContainsClass(testCollection, className)))];

    private static bool ContainsClass(ITestCollection testCollection, string className) =>
        testCollection.TestCollectionDisplayName.Contains($".{className} ", StringComparison.Ordinal);
}
