namespace Fenwaith.Tests;

public sealed class CommandLineTests
{
    private static readonly CommandOption[] _known =
    [
        new("size", "WxH", ""),
        new("seed", "N", ""),
        new("touch", Value: null, ""),
        new("server", "HOST:PORT", ""),
        new("map", "NAME", ""),
    ];

    [Theory]
    [InlineData("10101 --size 1280x720 more --touch --server host:5055 --map high-moor", "")]
    [InlineData("--sise 1280x720", "--sise")]
    [InlineData("--size", "needs WxH")]
    [InlineData("--size --touch", "needs WxH")]
    [InlineData("--size 1280", "a size such as")]
    [InlineData("--size=1280x0", "a size such as")]
    [InlineData("--map Moor", "no map \"Moor\"")]
    [InlineData("--seed -5", "a whole number")]
    [InlineData("--server host", "a host and a port")]
    [InlineData("--server :5055", "a host and a port")]
    [InlineData("--server host:70000", "a host and a port")]
    public void Invalid_command_line_is_explained_to_the_user(string line, string problem)
    {
        var read = CommandLine.Parse(line.Split(' '), _known);
        _ = (read.GetSize("size"), read.GetInteger("seed"), read.Address("server"));
        var map = read.GetChoice("map", ["High Moor", "Low Moor"], static name => [name]);
        if (problem != "") Assert.Contains(problem, read.Problem);
        else
        {
            Assert.Equal("", read.Problem);
            Assert.Equal(["10101", "more"], read.Arguments);
            Assert.Equal((1280, 720), read.GetSize("size"));
            Assert.Equal(("host", 5055), read.Address("server"));
            Assert.Equal("High Moor", map);
            Assert.True(read.Has("touch"));
        }
    }
}
