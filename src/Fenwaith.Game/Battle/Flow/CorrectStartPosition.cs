namespace Fenwaith.Game;

/// <summary>Tool for map designers: drops its body onto each start position in turn, and logs where it comes to rest.</summary>
public sealed class CorrectStartPosition : Component
{
    private const int PositionsPerTeam = 7, GroupCount = 2;
    private const float DropHeight = 1, MinDropDistance = 0.1f;

    private readonly List<(string Name, Node StartNode)> _startPositions = [];
    private Body? _body;
    private float _dropStartHeight;
    private int _positionIndex = -1;

    public override void OnStarted()
    {
        _body = Node.Get<Body>();
        for (var group = 0; group < GroupCount && StartPositions.Instance is { } startPositions; group++)
        {
            startPositions.Setup(group);
            foreach (var isTeamA in new[] { true, false })
                for (var positionNumber = 1; positionNumber <= PositionsPerTeam; positionNumber++)
                {
                    if (startPositions.GetPositionForPlayer(isTeamA, positionNumber) is not { } startNode) continue;
                    _startPositions.Add(($"group{group} - {(isTeamA ? "A" : "B")}teamPos{positionNumber}", startNode));
                }
        }
        MoveToNextPosition();
    }

    public override void OnFrame()
    {
        if (_body == null || _positionIndex >= _startPositions.Count) return;
        if (_body.Velocity != default || Node.Position.Y >= _dropStartHeight - MinDropDistance) return;
        Log.Info($"{_startPositions[_positionIndex].Name}  position:{Node.Position}  rotation:{Node.Angles}");
        MoveToNextPosition();
    }

    private void MoveToNextPosition()
    {
        if (++_positionIndex >= _startPositions.Count) return;
        var startNode = _startPositions[_positionIndex].StartNode;
        _dropStartHeight = (Terrain.Active?.HeightAt(startNode.Position) ?? startNode.Position.Y) + DropHeight;
        Node.Place(startNode.Position with { Y = _dropStartHeight }, startNode.Rotation);
    }
}
