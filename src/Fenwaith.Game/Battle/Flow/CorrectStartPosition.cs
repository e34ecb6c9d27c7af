namespace Fenwaith.Game;

/// <summary>Tool for map designers: drops its body onto each start position in turn, and logs where it comes to rest.</summary>
public sealed class CorrectStartPosition : Component
{
    private const int PositionsPerTeam = 7, GroupCount = 2;
    private const float DropHeight = 1, MinDropDistance = 0.1f;

    public override void OnStarted()
    {
        if (Node.Get<Body>() is { } body && StartPositions.Instance is { } startPositions)
            Begin(DropOntoEach(startPositions, body));
    }

    private IEnumerator<Wait> DropOntoEach(StartPositions startPositions, Body body)
    {
        for (var group = 0; group < GroupCount; group++)
            foreach (var isTeamA in new[] { true, false })
                for (var positionNumber = 1; positionNumber <= PositionsPerTeam; positionNumber++)
                {
                    startPositions.Setup(group);
                    if (startPositions.GetPositionForPlayer(isTeamA, positionNumber) is not { } startNode) continue;
                    var startHeight = (Terrain.Active?.HeightAt(startNode.Position) ?? startNode.Position.Y) + DropHeight;
                    Node.Place(startNode.Position with { Y = startHeight }, startNode.Rotation);
                    do yield return Wait.ForFrames(1);
                    while (body.Velocity != default || Node.Position.Y >= startHeight - MinDropDistance);
                    var name = $"group{group} - {(isTeamA ? "A" : "B")}teamPos{positionNumber}";
                    Log.Info($"{name}  position:{Node.Position}  rotation:{Node.Angles}");
                }
    }
}
