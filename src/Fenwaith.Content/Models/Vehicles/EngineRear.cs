namespace Fenwaith.Content;

/// <summary>The rear end of the engine with its glowing jets, which sticks out of the back of the hull.</summary>
internal readonly record struct EngineRear(Vector3 Centre, Vector3 Size, int JetCount)
{
    public void AddTo(ModelBuilder model)
    {
        model.Mesh.UsePaint(VehiclePaints.Gunmetal).AddBox(Centre, Size, bevel: 0.05f);
        for (var i = 0; i < JetCount; i++) AddJet(model, Centre + new Vector3(((i + 0.5f) / JetCount - 0.5f) * Size.X, 0, -Size.Z / 2));
    }

    private void AddJet(ModelBuilder model, Vector3 position)
    {
        var radius = Math.Min(Size.X / JetCount, Size.Y) * 0.42f;
        if (!model.IsLowDetail) AddDisc(model.Mesh.UsePaint(VehiclePaints.GapColor), distance: 0.004f, radius);
        AddDisc(model.Mesh.UseGlow(VehiclePaints.Ember), distance: 0.008f, discRadius: radius * 0.8f);
        if (!model.IsLowDetail) AddDisc(model.Mesh.UseGlow(VehiclePaints.Headlight), distance: 0.012f, discRadius: radius * 0.4f);

        void AddDisc(MeshBuilder mesh, float distance, float discRadius) =>
            mesh.AddDisc(position - Vector3.UnitZ * distance, -Vector3.UnitZ, discRadius, model.GetSideCount(10));
    }
}
