using Avalonia;

namespace Quillmoor.Tests.Controls;

public class ScreenTests
{
    [Theory]
    [InlineData(1280, 640, 1, 1)] // a wide phone is fitted by its height
    [InlineData(1100, 900, 1, 1)] // a tablet by its width
    [InlineData(2200, 1280, 3, 2)] // many dots to the inch make nothing larger than fits
    [InlineData(1100, 640, 0.8, 0.8)] // a desktop may ask for more room
    public void The_design_is_drawn_as_large_as_it_fits(double width, double height, double dpiZoom, double scale) =>
        Assert.Equal(scale, AutoScale.GetScaleFactor(new Size(width, height), dpiZoom), 3);

    [Theory]
    [InlineData(1366, 728, 1)]
    [InlineData(1093, 574, 0.807)] // the same laptop with larger letters
    [InlineData(1024, 768, 0.838)]
    public void The_first_window_has_room_on_its_screen(double width, double height, double scale) =>
        Assert.Equal(scale, AutoScale.GetFirstSize(new Size(width, height)).Height / DesignSurface.DesignSize.Height, 3);

    [Theory]
    [InlineData(1920, 1080, 1536, 864)]
    [InlineData(1280, 1024, 1152, 648)] // as wide as the screen allows
    [InlineData(1080, 1920, 970, 546)]
    public void After_full_screen_the_window_has_room_on_its_screen(double width, double height, double newWidth, double newHeight) =>
        Assert.Equal(new Size(newWidth, newHeight), AutoScale.GetWindowedSize(new Size(width, height)));

    [Fact]
    public void Screens_are_told_apart_by_their_shape()
    {
        Assert.Equal(0.889, ScreenOrientationManager.GetAspectMultiplier(new Size(1024, 768)), 3);
        Assert.Equal(-1, ScreenOrientationManager.GetAspectMultiplier(new Size(1600, 900)));
    }
}
