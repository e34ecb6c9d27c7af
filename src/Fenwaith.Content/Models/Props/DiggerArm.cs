namespace Fenwaith.Content;

/// <summary>An arm of the giant digger with a conveyor belt. It has two bars on each side, with struts between them.</summary>
/// <param name="Root">The point at which the lower bar of the right side begins. The left side is a mirrored copy.</param>
internal sealed record DiggerArm(Vector3 Root, Vector3 Tip, float RootHeight, float TipHeight)
{
    public void AddTo(MeshBuilder mesh, Color paint)
    {
        const int strutCount = 5;
        mesh.WithMirroredCopy(() =>
        {
            mesh.UsePaint(paint);
            Beam.Add(mesh, Root, Tip, width: 0.7f);
            Beam.Add(mesh, Root + Vector3.UnitY * RootHeight, Tip + Vector3.UnitY * TipHeight, width: 0.5f);
            for (var i = 0; i < strutCount; i++)
            {
                float start = i / (float)strutCount, end = (i + 1) / (float)strutCount;
                Beam.Add(mesh, Vector3.Lerp(Root, Tip, start), GetUpperPoint(end), width: 0.32f);
            }
        });
        mesh.UsePaint(PropColors.Rubber).AddPlate(startX: -1.4f, endX: 1.4f, chamfer: 0.05f, // belt
            new SidePoint(Root.Z, Root.Y + 0.4f), new(Tip.Z, Tip.Y + 0.4f), new(Tip.Z, Tip.Y + 0.9f), new(Root.Z, Root.Y + 0.9f));
    }

    private Vector3 GetUpperPoint(float fraction) =>
        Vector3.Lerp(Root, Tip, fraction) + Vector3.UnitY * float.Lerp(RootHeight, TipHeight, fraction);
}
