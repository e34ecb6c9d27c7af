using Fenwaith.Game;
using static Fenwaith.Tests.MatchSide;

namespace Fenwaith.Tests;

/// <summary>Flags and bases for a <see cref="Match"/>: those of side A stand at home, the others 80 m farther along z.</summary>
internal static class MatchAims
{
    public const float Home = 450, Enemies = 530;

    /// <summary>Beside the others who are there.</summary>
    public static void GoTo(float z) => Own.Node.Place(new(555 + Own.PlayerId * 4, 5.3f, z), Own.Node.Rotation);

    public static void AddFlags() => Scenes.Root.Add(new Node("CtfManager")
    {
        new CtfManager { Flags = [Flag(isTeamA: true, Home), Flag(isTeamA: false, Enemies)] },
    });

    public static void AddBases() => Scenes.Root.Add(new Node("CtfManager")
    {
        new CtfManager { Bases = [Base(isTeamA: true, Home), Base(isTeamA: false, Enemies)] },
    });

    private static CtfFlag Flag(bool isTeamA, float z)
    {
        var flag = new CtfFlag { IsTeamA = isTeamA, Radius = 12, Paint = new(MaterialKind.Solid, Color.White), Flag = new("Flag") };
        Scenes.Root.Add(new Node("Portal", at: new(562, 5, z)) { flag, flag.Flag });
        return flag;
    }

    private static CtbBase Base(bool isTeamA, float z)
    {
        var place = new CtbBase { IsTeamA = isTeamA, Radius = 12, Paint = new(MaterialKind.Solid, Color.White) };
        Scenes.Root.Add(new Node("Base", at: new(562, 5, z)) { place });
        return place;
    }
}
