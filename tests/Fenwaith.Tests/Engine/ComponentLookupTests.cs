namespace Fenwaith.Tests;

public sealed class ComponentLookupTests
{
    private interface ITestListener : IRegistered;

    [Fact]
    public void Managers_and_listeners_can_be_found_while_their_scene_exists()
    {
        using var game = GameHost.Start();
        var countDuringCreation = 0;
        Scenes.Define("Party", () => new("Party")
        {
            new LookupProbe(() =>
                countDuringCreation = Registry<TestManager>.NewestComponent is null ? 0 : Registry<ITestListener>.All.Length),
            new Node("Late") { new TestManager(), new TestListener(2), new TestListener(1), new TestListener(2) },
        });
        Scenes.Define("Street", static () => new("Street"));
        Assert.Null(Registry<TestManager>.NewestComponent);
        Scenes.Load("Party");
        game.Advance(0.1);
        Assert.Equal(3, countDuringCreation);
        Assert.Equal([1, 2, 2], Registry<ITestListener>.All.ToArray().Select(static listener => listener.SortOrder));

        Scenes.Load("Street");
        game.Advance(0.1);
        Assert.Null(Registry<TestManager>.NewestComponent);
        Assert.Empty(Registry<ITestListener>.All.ToArray());
    }

    private sealed class TestManager : Component, IRegistered;

    private sealed class TestListener(int sortOrder) : Component, ITestListener
    {
        int IRegistered.SortOrder => sortOrder;
    }

    private sealed class LookupProbe(Action onCreated) : Component
    {
        public override void OnCreated() => onCreated();
    }
}
