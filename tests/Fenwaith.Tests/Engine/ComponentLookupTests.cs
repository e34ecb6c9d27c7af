namespace Fenwaith.Tests;

public sealed class ComponentLookupTests
{
    private interface IGuest : IRegistered;

    [Fact]
    public void Managers_and_listeners_can_be_found_while_their_scene_exists()
    {
        using var game = GameHost.Start();
        var early = 0;
        Scenes.Define("Party", () => new("Party")
        {
            new LookupProbe(() =>
                early = Registry<Host>.Newest is null ? 0 : Registry<IGuest>.All.Length),
            new Node("Late") { new Host(), new Guest(2), new Guest(1), new Guest(2) },
        });
        Scenes.Define("Street", static () => new("Street"));
        Assert.Null(Registry<Host>.Newest);
        Scenes.Load("Party");
        game.Advance(0.1);
        Assert.Equal(3, early);
        Assert.Equal([1, 2, 2], Registry<IGuest>.All.ToArray().Select(static guest => guest.SortOrder));

        Scenes.Load("Street");
        game.Advance(0.1);
        Assert.Null(Registry<Host>.Newest);
        Assert.Empty(Registry<IGuest>.All.ToArray());
    }

    private sealed class Host : Component, IRegistered;

    private sealed class Guest(int place) : Component, IGuest
    {
        int IRegistered.SortOrder => place;
    }

    private sealed class LookupProbe(Action look) : Component
    {
        public override void Created() => look();
    }
}
