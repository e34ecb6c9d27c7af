namespace Fenwaith.Tests;

public sealed class GameClientsTests
{
    [Theory]
    [InlineData(2)]
    [InlineData(12)]
    public void Clients_share_a_clock_but_no_static_fields(int count)
    {
        using var clients = new GameClients(count);
        for (var i = 0; i < count; i++) clients[i].Invoke(AddWalker, i + 1f);
        clients.Advance(2);
        for (var i = 0; i < count; i++)
        {
            Assert.Equal(2 * (i + 1), clients[i].Evaluate(GetWalkedDistance), tolerance: 0.1f);
            Assert.Equal(clients[0].Evaluate(GetTime), clients[i].Evaluate(GetTime));
        }
    }

    private static void AddWalker(float speed) => Scenes.Root.Add(new Node("Walker") { new Walker { Speed = speed } });
    private static float GetWalkedDistance() => Scenes.Find("Walker")!.Position.Z;
    private static double GetTime() => Clock.Now;

    private sealed class Walker : Component
    {
        public float Speed { get; init; }
        public override void OnPhysicsStep() => Node.Position += Node.Forward * Speed * Clock.Delta;
    }
}
