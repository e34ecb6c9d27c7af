namespace Fenwaith.Game;

/// <summary>
/// Tool for map designers. It drops this component's body onto each start position in turn, and logs where the body comes to rest. If an
/// obstacle keeps the body from dropping, the tool stops at that position.
/// </summary>
public sealed class CorrectStartPosition : Component
{
    private const int Places = 7, Groups = 2;
    private const float DropHeight = 1, MinDrop = 0.1f;

    private readonly List<(string Name, Node Place)> _places = [];
    private Body? _rigid;
    private float _y;
    private int _index = -1;

    public override void Started()
    {
        _rigid = Node.Get<Body>();
        for (var group = 0; group < Groups && StartPositions.Instance is { } starts; group++)
        {
            starts.Setup(group);
            foreach (var isTeamA in new[] { true, false })
                for (var number = 1; number <= Places; number++)
                {
                    if (starts.GetPositionForPlayer(isTeamA, number) is not { } place) continue;
                    _places.Add(($"group{group} - {(isTeamA ? "A" : "B")}teamPos{number}", place));
                }
        }
        MoveToNextPlace();
    }

    public override void Frame()
    {
        if (_rigid == null || _index >= _places.Count) return;
        if (_rigid.Velocity != default || Node.Position.Y >= _y - MinDrop) return;
        FWDebug.Log($"{_places[_index].Name}  position:{Node.Position}  rotation:{Node.Angles}");
        MoveToNextPlace();
    }

    private void MoveToNextPlace()
    {
        if (++_index >= _places.Count) return;
        var place = _places[_index].Place;
        _y = (Terrain.Active?.HeightAt(place.Position) ?? place.Position.Y) + DropHeight;
        Node.Place(place.Position with { Y = _y }, place.Rotation);
    }
}
