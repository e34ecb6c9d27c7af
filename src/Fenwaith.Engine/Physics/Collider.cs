namespace Fenwaith.Engine;

/// <summary>A solid shape or a volume that only notices. All colliders below a body belong to it; without one it stands still.</summary>
public class Collider : Component
{
    public Form Form { get; set; } = Form.Box(1, 1, 1);

    /// <summary>Offset from the node, in its own space.</summary>
    public Vector3 Centre { get; set; }

    /// <summary>Pushes nothing and tells the components on its node who comes and goes.</summary>
    public bool IsVolume { get; set; }

    /// <summary>Whether a volume notices other volumes too.</summary>
    public bool SeesVolumes { get; set; }

    public Body? Body => Node.GetAbove<Body>();
    public (Vector3 Low, Vector3 High) WorldBox => default;
}
