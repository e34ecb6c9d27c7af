namespace Fenwaith.Game;

// Members that only pass calls on. New code uses PathFollower.
public sealed partial class AITracksController
{
    public List<Vector3> path => Path.Points;
    public bool HasReachedPathTarget => Path.IsFinished;
    public void ClearPath() => Path.Points.Clear();
    public bool GetPathTarget(Vector2 currentPosition, out Vector2 targetPoint, out Vector2 targetDirection) =>
        Path.TryAdvance(currentPosition, out targetPoint, out targetDirection);
    public static int GetClosestPoint(Vector2 pos, Vector2 segPoint1, Vector2 segPoint2, out Vector2 outPoint, out Vector2 outDir) =>
        PathFollower.GetClosestPoint(pos, segPoint1, segPoint2, out outPoint, out outDir);
}
