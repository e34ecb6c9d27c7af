namespace Fenwaith.Game;

/// <summary>Where a wreck has come to rest. The room stores it as six numbers: the position, and the rotation as angles.</summary>
internal readonly record struct WreckPose(Vector3 Position, Quaternion Rotation)
{
    public static WreckPose? Parse(string text)
    {
        if (text == "") return null;
        var fields = new FieldReader(text, " ");
        var position = new Vector3(fields.ReadFloat(), fields.ReadFloat(), fields.ReadFloat());
        var angles = new Vector3(fields.ReadFloat(), fields.ReadFloat(), fields.ReadFloat());
        return fields.HasFailed ? null : new(position, Rotations.FromAngles(angles));
    }

    public static string Format(Node wreck)
    {
        var (position, angles) = (wreck.Position, wreck.Angles);
        return string.Create(CultureInfo.InvariantCulture,
            $"{position.X:f2} {position.Y:f2} {position.Z:f2} {angles.X:f1} {angles.Y:f1} {angles.Z:f1}");
    }
}
