namespace Fenwaith.Content;

/// <summary>The bridge across the river of the jungle map, and the aqueduct in the west.</summary>
internal sealed class AztecsBridges(Scenery scenery)
{
    public void PlaceBridge()
    {
        var half = new HalfBridge(Length: 46, Width: 5.8f);
        var deck = CreatePart("bridge", half.AddTo, half.AddDeck);
        var parapet = CreatePart("parapet", half.AddParapet, half.AddParapet);
        foreach (var heading in new[] { 0, MathF.PI })
            foreach (var part in new[] { deck, parapet })
                scenery.Place([new(part, MapDesign.Centre.X, MapDesign.Centre.Z, heading) { SinkDepth = HalfBridge.Height }]);

        // creates a part on the right side of the bridge; turned by 180 degrees, it fits on the left side
        static Prop CreatePart(string name, Action<MeshBuilder> build, Action<MeshBuilder> buildCollider)
        {
            var transform = Matrix4x4.CreateTranslation(6.4f, 0.1f, 0);
            return new(name, mesh => mesh.WithTransform(transform, () => build(mesh)))
            {
                ShadeRange = 4, BuildCollider = mesh => mesh.WithTransform(transform, () => buildCollider(mesh)),
            };
        }
    }

    public void PlaceAqueduct()
    {
        const int pierCount = 13;
        const float span = 14;
        var pier = CreateProp("pier", new(Height: 10.5f, span, IsWhole: true));
        var stump = CreateProp("pier stump", new(Height: 5, span, IsWhole: false));
        for (var i = 0; i < pierCount; i++)
        {
            var isBroken = i is 3 or 4 or 9;
            var z = MapDesign.Centre.Z + (i - pierCount / 2) * span;
            scenery.Place([new(isBroken ? stump : pier, AztecsLand.AqueductX, z)]);
        }

        static Prop CreateProp(string name, AqueductPier pier) =>
            new(name, pier.AddTo) { ShadeRange = 4, BuildCollider = pier.AddPillar };
    }
}
