using Avalonia;
using Avalonia.Headless;
using Avalonia.Media.Imaging;
using Quillmoor.Tools.Pictures;
using SkiaSharp;

// Draws the pictures that the server hands out: dotnet run --project tools/pictures [BEGINNING], for example "dealers/"
var (folder, beginning) = (Path.Combine("server", "content", "media"), args.FirstOrDefault() ?? "");
AppBuilder.Configure<Application>()
    .UseSkia()
    .UseHarfBuzz()
    .WithInterFont()
    .UseHeadless(new AvaloniaHeadlessPlatformOptions { UseHeadlessDrawing = false })
    .SetupWithoutStarting();

// what the catalogue names, and the still emojis of which the moving ones are made
var catalogue = string.Concat(Directory.EnumerateFiles(Path.Combine("server", "content", "catalogue")).Select(File.ReadAllText));
var wanted = Pictures.All.Where(picture => picture.Path.StartsWith(beginning, StringComparison.Ordinal)
    && (picture.Path.StartsWith("emojis/", StringComparison.Ordinal) || catalogue.Contains($"\"{picture.Path}\"")));

var count = 0;
foreach (var picture in wanted)
{
    var path = Path.Combine(folder, picture.Path);
    Directory.CreateDirectory(Path.GetDirectoryName(path)!);
    Draw(picture, path);
    count++;
}

Console.WriteLine($"{count} pictures in {Path.GetFullPath(folder)}");

// A photo-like picture without transparent places is a fifth of the size as JPEG, a sheet of frames as WebP.
static void Draw(Picture picture, string path)
{
    var size = new Size(picture.Width, picture.Height);
    var art = picture.Draw();
    art.Measure(size);
    art.Arrange(new Rect(size));
    using var bitmap = new RenderTargetBitmap(new PixelSize(picture.Width, picture.Height));
    bitmap.Render(art);
    if (path.EndsWith(".png", StringComparison.Ordinal))
    {
        bitmap.Save(path, PngBitmapEncoderOptions.Default);
        return;
    }
    using var png = new MemoryStream();
    bitmap.Save(png, PngBitmapEncoderOptions.Default);
    using var pixels = SKBitmap.Decode(png.ToArray());
    using var file = File.Create(path);
    var (format, quality) = path.EndsWith(".webp", StringComparison.Ordinal)
        ? (SKEncodedImageFormat.Webp, 50)
        : (SKEncodedImageFormat.Jpeg, 86);
    pixels.Encode(file, format, quality);
}
