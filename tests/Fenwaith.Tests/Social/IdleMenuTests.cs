using Fenwaith.Game;

namespace Fenwaith.Tests;

public sealed class IdleMenuTests
{
    [Fact]
    public void Waiting_for_platoons_and_clan_wars_allocates_no_memory()
    {
        using var game = TestGame.StartGame();
        Scenes.Root.Add(new Node("Lobby") { new ChatManager() });
        game.Advance(1);
        UpdateOften();
        var bytesBefore = GC.GetAllocatedBytesForCurrentThread();
        UpdateOften();
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - bytesBefore);

        static void UpdateOften()
        {
            for (var i = 0; i < 1000; i++) Social.Instance.Update();
        }
    }
}
