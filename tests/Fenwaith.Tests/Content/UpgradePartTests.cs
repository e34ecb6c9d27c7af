using Fenwaith.Content;
using Fenwaith.Game;

namespace Fenwaith.Tests;

[Trait("Category", "Slow")]
public sealed class UpgradePartTests
{
    [Theory]
    [InlineData(TankUpgradeEnum.Missiles)]
    [InlineData(TankUpgradeEnum.Shield)]
    [InlineData(TankUpgradeEnum.Engine)]
    [InlineData(TankUpgradeEnum.Range)]
    public void Every_upgrade_stage_has_a_part_that_fits_the_turntable(TankUpgradeEnum upgrade)
    {
        using var game = GameHost.Start(new GameOptions { Assemblies = [typeof(MapDesign).Assembly] });
        foreach (var tank in Tanks.All)
            for (var stage = 1; stage <= UpgradableItem.StageCount; stage++)
            {
                var path = $"UPGRADES/{upgrade}/{tank.GetTankID()}/{stage}";
                var mesh = Library.Find<Template>(path)!.Instantiate().Get<Model>()!.Mesh!;
                var min = new Vector3(float.MaxValue);
                var max = new Vector3(float.MinValue);
                foreach (var vertex in mesh.Vertices)
                {
                    min = Vector3.Min(min, vertex.Position);
                    max = Vector3.Max(max, vertex.Position);
                }
                var baseCentre = new Vector3(min.X + max.X, min.Y, min.Z + max.Z);
                Assert.InRange(baseCentre.Length(), 0, 0.01f); // the part is centred and stands on the ground
                Assert.InRange(MathF.Max(max.X - min.X, max.Z - min.Z), 1.2f, 2.9f);
                Assert.InRange(max.Y, 0.9f, 2.5f);
                Assert.InRange(mesh.Indices.Length / 3, 300, 2500);
            }
    }

    [Theory]
    [InlineData("UPGRADES/Missiles/10101/0")]
    [InlineData("UPGRADES/Missiles/10101/5")]
    [InlineData("UPGRADES/Missiles/12345/1")]
    [InlineData("UPGRADES/Crew/10101/1")]
    [InlineData("UPGRADES/Missiles")]
    public void Invalid_upgrade_paths_have_no_part(string path)
    {
        using var game = GameHost.Start(new GameOptions { Assemblies = [typeof(MapDesign).Assembly] });
        Assert.Null(Library.Find<Template>(path));
    }
}
