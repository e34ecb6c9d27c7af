namespace Fenwaith.Game;

/// <summary>A tree that falls away from whoever drives into it, lies there for a while and sinks into the undergrowth. Its node carries a volume.</summary>
public sealed class FallingTree : Component
{
    private const float FallSeconds = 1.1f, LyingSeconds = 9, SinkingSeconds = 3, Fallen = 84, Depth = 1.2f;

    private bool _hasFallen;

    public override void VolumeEntered(Collider other)
    {
        if (_hasFallen || other.Node.Name == "DetectionCollider") return; // a robot feels farther than it reaches
        _hasFallen = true;
        ExplosionManager.Instance?.CreateFenceHitExplosion(Node.Position);
        var away = Node.Position - (other.Body?.Node ?? other.Node).Position;
        Begin(Fall(away with { Y = 0 }));
    }

    private IEnumerator<Wait> Fall(Vector3 away)
    {
        var (foot, upright) = (Node.Position, Node.Rotation);
        var hinge = away.LengthSquared() < 0.01f ? Vector3.UnitX : Vector3.Normalize(Vector3.Cross(Vector3.UnitY, away));
        for (var time = 0f; time < FallSeconds; time += Clock.Delta)
        {
            var part = time / FallSeconds;
            Node.Place(foot, Quaternion.CreateFromAxisAngle(hinge, float.DegreesToRadians(Fallen) * part * part) * upright);
            yield return Wait.Frames(1);
        }
        yield return Wait.Seconds(LyingSeconds);
        for (var time = 0f; time < SinkingSeconds; time += Clock.Delta)
        {
            Node.Place(foot - Vector3.UnitY * (Depth * time / SinkingSeconds), Node.Rotation);
            yield return Wait.Frames(1);
        }
        Node.Destroy();
    }
}
