using System.Reflection;
using Fenwaith.Content;
using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>The assemblies that a test needs to open the game's own screens, maps and vehicles.</summary>
internal static class GameAssemblies
{
    public static Assembly[] Content => [typeof(MapDesign).Assembly, typeof(AppConstant).Assembly];
}
