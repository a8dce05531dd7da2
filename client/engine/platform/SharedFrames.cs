using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Avalonia;
using Avalonia.Controls;
using Avalonia.Platform;
using Avalonia.Platform.Surfaces;

namespace Quillmoor.Engine.Platform;

/// <summary>
/// Shows what is drawn without OpenGL on Linux: the screen's server reads each frame where it was drawn. To send it the whole
/// window 30 times a second took a fifth of a played table.
/// </summary>
sealed unsafe partial class SharedFrames : IFramebufferPlatformSurface
{
    const int BytesPerPixel = 4, PixelsByRow = 2, NewSegment = 0, ForOwner = 0x180, FreeAfterUse = 0;

    static int _faults;

    readonly IFramebufferPlatformSurface _sent;
    readonly nint _window;

    nint _display, _brush, _image;
    Segment* _segment;
    uint _depth;
    PixelSize _size;

    SharedFrames(IFramebufferPlatformSurface sent, nint window) => (_sent, _window) = (sent, window);

    /// <summary>Changes how a window comes to the screen, if it is drawn without OpenGL there. It must not have been drawn yet.</summary>
    public static void Use(Window window)
    {
        if (!OperatingSystem.IsLinux()) return;
        if (window.PlatformImpl?.Surfaces is not [IFramebufferPlatformSurface sent, ..] surfaces) return;
        if (window.TryGetPlatformHandle() is { HandleDescriptor: "XID" } handle) surfaces[0] = new SharedFrames(sent, handle.Handle);
    }

    /// <summary>A screen on another machine can't read this one's memory: there the frames are sent, as ever.</summary>
    public IFramebufferRenderTarget CreateFramebufferRenderTarget()
    {
        try
        {
            if (_Connect() && _Share(new PixelSize(1, 1))) return new FuncFramebufferRenderTarget(_Lock, retainsFrameContents: true);
        }
        catch (Exception e) when (e is DllNotFoundException or EntryPointNotFoundException)
        {
            // a desktop without this part of the screen's library
        }
        return _sent.CreateFramebufferRenderTarget();
    }

    ILockedFramebuffer _Lock(IRenderTarget.RenderTargetSceneInfo scene, out FramebufferLockProperties properties)
    {
        _ = XSync(_display, 0); // the last frame has been read
        properties = new FramebufferLockProperties(PreviousFrameIsRetained: scene.Size == _size);
        if (scene.Size != _size && !_Share(scene.Size)) throw new OutOfMemoryException("There is no room for a frame.");
        return new LockedFramebuffer(
            _segment->Address, _size, _size.Width * BytesPerPixel, new Avalonia.Vector(96, 96),
            PixelFormat.Bgra8888, AlphaFormat.Premul, _Show);
    }

    void _Show()
    {
        _ = XShmPutImage(_display, _window, _brush, _image, 0, 0, 0, 0, (uint)_size.Width, (uint)_size.Height, 0);
        _ = XFlush(_display);
    }

    bool _Connect()
    {
        if (_display == 0) _display = XOpenDisplay(0);
        if (_display == 0 || XShmQueryExtension(_display) == 0) return false;
        if (_brush == 0) _brush = XCreateGC(_display, _window, 0, 0);
        return XGetGeometry(_display, _window, out _, out _, out _, out _, out _, out _, out _depth) != 0;
    }

    /// <summary>Makes room for frames of another size.</summary>
    bool _Share(PixelSize size)
    {
        _Free();
        _segment = (Segment*)Marshal.AllocHGlobal(sizeof(Segment));
        *_segment = new Segment(Id: shmget(NewSegment, (nuint)(size.Width * size.Height * BytesPerPixel), ForOwner));
        if (_segment->Id < 0) return false;
        _segment->Address = shmat(_segment->Id, 0, 0);
        var canRead = _segment->Address != -1 && _Attach();
        _ = shmctl(_segment->Id, FreeAfterUse, 0); // the memory goes with the last one who uses it, even after a crash
        if (!canRead) return false;
        _image = XShmCreateImage(_display, 0, _depth, PixelsByRow, _segment->Address, (nint)_segment, (uint)size.Width, (uint)size.Height);
        _size = size;
        return _image != 0;
    }

    /// <summary>The server says no by an error, which comes to whoever listens then.</summary>
    bool _Attach()
    {
        var before = XSetErrorHandler(&_OnFault);
        var faults = _faults;
        var isAsked = XShmAttach(_display, (nint)_segment);
        _ = XSync(_display, 0);
        _ = XSetErrorHandler(before);
        return isAsked != 0 && faults == _faults;
    }

    void _Free()
    {
        if (_image != 0)
        {
            _ = XShmDetach(_display, (nint)_segment);
            _ = XSync(_display, 0);
            _ = XFree(_image);
        }
        if (_segment != null)
        {
            if (_segment->Address is not (0 or -1)) _ = shmdt(_segment->Address);
            Marshal.FreeHGlobal((nint)_segment);
            _segment = null;
        }
        (_image, _size) = (0, default);
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static int _OnFault(nint display, nint fault)
    {
        _faults++;
        return 0;
    }

    /// <summary>As the screen's library knows it, which fills in the name.</summary>
    record struct Segment(nuint Name = 0, int Id = 0, nint Address = 0, int IsReadOnly = 0);

    const string Screen = "libX11.so.6", Extensions = "libXext.so.6", System = "libc";

    [LibraryImport(Screen)] private static partial nint XOpenDisplay(nint name);
    [LibraryImport(Screen)] private static partial nint XCreateGC(nint display, nint window, nuint mask, nint values);
    [LibraryImport(Screen)] private static partial int XGetGeometry(
        nint display, nint window, out nint root, out int x, out int y, out uint width, out uint height, out uint border, out uint depth);
    [LibraryImport(Screen)] private static partial int XSync(nint display, int discard);
    [LibraryImport(Screen)] private static partial int XFlush(nint display);
    [LibraryImport(Screen)] private static partial int XFree(nint data);
    [LibraryImport(Screen)] private static partial delegate* unmanaged[Cdecl]<nint, nint, int> XSetErrorHandler(
        delegate* unmanaged[Cdecl]<nint, nint, int> handler);
    [LibraryImport(Extensions)] private static partial int XShmQueryExtension(nint display);
    [LibraryImport(Extensions)] private static partial int XShmAttach(nint display, nint segment);
    [LibraryImport(Extensions)] private static partial int XShmDetach(nint display, nint segment);
    [LibraryImport(Extensions)] private static partial nint XShmCreateImage(
        nint display, nint visual, uint depth, int format, nint data, nint segment, uint width, uint height);
    [LibraryImport(Extensions)] private static partial int XShmPutImage(
        nint display, nint window, nint brush, nint image, int fromX, int fromY, int x, int y, uint width, uint height, int tells);
    [LibraryImport(System)] private static partial int shmget(int key, nuint size, int options);
    [LibraryImport(System)] private static partial nint shmat(int id, nint address, int options);
    [LibraryImport(System)] private static partial int shmdt(nint address);
    [LibraryImport(System)] private static partial int shmctl(int id, int command, nint data);
}
