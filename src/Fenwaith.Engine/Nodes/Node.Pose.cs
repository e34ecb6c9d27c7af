namespace Fenwaith.Engine;

// The node's position, rotation and scale: in the world and, beginning with "Local", relative to its parent.
public sealed partial class Node
{
    private Vector3 _localPosition, _localScale;
    private Quaternion _localRotation;

    // World transform, calculated on demand. When a node's transform is out of date (stale), so are those of all nodes below it.
    private Vector3 _position, _scale;
    private Quaternion _rotation;
    private bool _isStale = true;

    /// <summary>Position in the world or, for widgets (below a <see cref="ScreenLayer"/>), in pixels from the lower left corner.</summary>
    public Vector3 Position
    {
        get
        {
            UpdateWorldTransform();
            return _position;
        }
        set => LocalPosition = Parent == null ? value : Parent.ToLocal(value);
    }

    /// <summary>Rotation in the world.</summary>
    public Quaternion Rotation
    {
        get
        {
            UpdateWorldTransform();
            return _rotation;
        }
        set => LocalRotation = Parent == null ? value : Quaternion.Normalize(Quaternion.Conjugate(Parent.Rotation) * value);
    }

    /// <summary>Rotation in the world as Euler angles in degrees, 0 to 360.</summary>
    public Vector3 Angles
    {
        get => Rotations.ToAngles(Rotation);
        set => Rotation = Rotations.FromAngles(value);
    }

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

    internal Vector3 WorldScale
    {
        get
        {
            UpdateWorldTransform();
            return _scale;
        }
    }

    public Vector3 Forward => Vector3.Transform(Vector3.UnitZ, Rotation);
    public Vector3 Up => Vector3.Transform(Vector3.UnitY, Rotation);
    public Vector3 Right => Vector3.Transform(Vector3.UnitX, Rotation);

    /// <summary>Sets the position and rotation in the world.</summary>
    public void Place(Vector3 position, Quaternion rotation)
    {
        Rotation = rotation;
        Position = position;
    }

    /// <summary>Converts a point from local to world space.</summary>
    public Vector3 ToWorld(Vector3 point)
    {
        UpdateWorldTransform();
        return _position + Vector3.Transform(point * _scale, _rotation);
    }

    /// <summary>Converts a point from world to local space.</summary>
    public Vector3 ToLocal(Vector3 point)
    {
        UpdateWorldTransform();
        return Vector3.Transform(point - _position, Quaternion.Conjugate(_rotation)) / _scale;
    }

    /// <summary>Transforms points from local to world space.</summary>
    internal Matrix4x4 Matrix
    {
        get
        {
            UpdateWorldTransform();
            var matrix = Matrix4x4.CreateFromQuaternion(_rotation);
            (matrix.M11, matrix.M12, matrix.M13) = (matrix.M11 * _scale.X, matrix.M12 * _scale.X, matrix.M13 * _scale.X);
            (matrix.M21, matrix.M22, matrix.M23) = (matrix.M21 * _scale.Y, matrix.M22 * _scale.Y, matrix.M23 * _scale.Y);
            (matrix.M31, matrix.M32, matrix.M33) = (matrix.M31 * _scale.Z, matrix.M32 * _scale.Z, matrix.M33 * _scale.Z);
            matrix.Translation = _position;
            return matrix;
        }
    }

    private void SetVector(ref Vector3 storage, Vector3 value)
    {
        if (storage == value) return;
        storage = value;
        InvalidateTransform();
    }

    /// <summary>Makes sure that the components are told of the next change, even if nobody reads the transform before it.</summary>
    internal void ReportNextMove() => UpdateWorldTransform();

    private void UpdateWorldTransform()
    {
        if (!_isStale) return;
        _isStale = false;
        if (Parent == null)
        {
            (_position, _rotation, _scale) = (_localPosition, _localRotation, _localScale);
            return;
        }
        Parent.UpdateWorldTransform();
        _position = Parent._position + Vector3.Transform(_localPosition * Parent._scale, Parent._rotation);
        _rotation = Parent._rotation * _localRotation;
        _scale = Parent._scale * _localScale;
    }

    /// <summary>
    /// Marks the world transform as out of date, and reports this to the components. They aren't told of further changes until somebody has
    /// read the new transform, so that several changes in a row cost little.
    /// </summary>
    private void InvalidateTransform()
    {
        if (_isStale) return;
        _isStale = true;
        foreach (var component in _components) component.OnTransformChanged();
        foreach (var child in _children) child.InvalidateTransform();
    }
}
