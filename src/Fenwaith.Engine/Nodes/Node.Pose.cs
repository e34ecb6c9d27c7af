namespace Fenwaith.Engine;

public sealed partial class Node
{
    private Vector3 _localPosition, _localScale;
    private Quaternion _localRotation;

    private WorldTransform _world;

    /// <summary>Whether the world transform is outdated. If so, those of all nodes below are, too.</summary>
    private bool _isWorldStale = true;

    /// <summary>Position in the world or, for widgets, in pixels from the lower left corner of the screen.</summary>
    public Vector3 Position
    {
        get => World.Position;
        set => LocalPosition = Parent == null ? value : Parent.ToLocal(value);
    }

    public Quaternion Rotation
    {
        get => World.Rotation;
        set => LocalRotation = Parent == null
            ? value
            : Quaternion.Normalize(Quaternion.Conjugate(Parent.Rotation) * value);
    }

    /// <summary>Rotation in the world as Euler angles in degrees, 0 to 360.</summary>
    public Vector3 Angles { get => Rotations.ToAngles(Rotation); set => Rotation = Rotations.FromAngles(value); }

    public Vector3 LocalPosition { get => _localPosition; set => SetVector(ref _localPosition, value); }

    public Quaternion LocalRotation
    {
        get => _localRotation;
        set
        {
            if (_localRotation == value) return;
            _localRotation = value;
            InvalidateTransform();
        }
    }

    /// <summary>Rotation relative to the parent as Euler angles in degrees, 0 to 360.</summary>
    public Vector3 LocalAngles
    {
        get => Rotations.ToAngles(_localRotation);
        set => LocalRotation = Rotations.FromAngles(value);
    }

    public Vector3 LocalScale { get => _localScale; set => SetVector(ref _localScale, value); }

    internal Vector3 WorldScale => World.Scale;

    public Vector3 Forward => Vector3.Transform(Vector3.UnitZ, Rotation);
    public Vector3 Up => Vector3.Transform(Vector3.UnitY, Rotation);
    public Vector3 Right => Vector3.Transform(Vector3.UnitX, Rotation);

    public void Place(Vector3 position, Quaternion rotation)
    {
        Rotation = rotation;
        Position = position;
    }

    public Vector3 ToWorld(Vector3 point) => World.ToWorld(point);
    public Vector3 ToLocal(Vector3 point) => World.ToLocal(point);

    internal Matrix4x4 Matrix => World.ToMatrix();

    private void SetVector(ref Vector3 storage, Vector3 value)
    {
        if (storage == value) return;
        storage = value;
        InvalidateTransform();
    }

    /// <summary>Reads the transform, so that the components are notified when it changes next.</summary>
    internal void ReportNextMove() => _ = World;

    private ref readonly WorldTransform World
    {
        get
        {
            if (_isWorldStale) UpdateWorldTransform();
            return ref _world;
        }
    }

    private void UpdateWorldTransform()
    {
        _isWorldStale = false;
        var local = new WorldTransform(_localPosition, _localRotation, _localScale);
        _world = Parent == null ? local : Parent.World.ToWorld(local);
    }

    /// <summary>Notifies the components of a change.</summary>
    /// <remarks>Further changes are only reported after the new transform has been read.</remarks>
    private void InvalidateTransform()
    {
        if (_isWorldStale) return;
        _isWorldStale = true;
        foreach (var component in _components) component.OnTransformChanged();
        foreach (var child in _children) child.InvalidateTransform();
    }
}
