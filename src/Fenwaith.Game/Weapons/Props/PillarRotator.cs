namespace Fenwaith.Game;

/// <summary>A pillar of stacked blocks. Now and then one block after another makes a quarter turn.</summary>
public sealed class PillarRotator : Component
{
    public float MinDelay { get; set; } = 10; // shortest time between two movements, in seconds
    public float MaxDelay { get; set; } = 60; // longest time between two movements, in seconds
    public float OneBlockAnimationDelay { get; set; } = 2; // seconds that one block takes to turn
    public float OneBlockAngle { get; set; } = 90;
    public required IReadOnlyList<Node> Blocks { get; init; }

    public override void OnStarted() => Begin(RotateBlocks());

    private IEnumerator<Wait> RotateBlocks()
    {
        var speaker = Node.Get<Speaker>();
        while (true)
        {
            yield return Wait.ForSeconds(Dice.NextFloat(MinDelay, MaxDelay));
            speaker?.Play();
            foreach (var block in Blocks)
            {
                var startRotation = block.LocalRotation;
                var endRotation = Rotations.FromAngles(new(0, -OneBlockAngle, 0)) * startRotation;
                for (var elapsed = 0f; elapsed < OneBlockAnimationDelay; elapsed += Clock.Delta)
                {
                    block.LocalRotation = Rotations.Slerp(startRotation, endRotation, elapsed / OneBlockAnimationDelay);
                    yield return Wait.ForFrames(1);
                }
                block.LocalRotation = endRotation;
            }
        }
    }
}
