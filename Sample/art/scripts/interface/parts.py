# Icons inside other pictures: draws one of the set again, smaller, with gradients of its own.
import icons1, icons2, lib
from lib import *
ICONS={o[0]:o for o in lib.OUT}; lib.OUT.clear()
def icon(name,x,y,k,rot=0): # its middle, its size beside the icon's own
    _,_,_,w,h,sw,defs,b=ICONS[name]; u='%s%d'%(name[:2],len(D.defs))
    fix=lambda s: s.replace('url(#','url(#'+u).replace('id="','id="'+u)
    D.defs.extend(fix(d) for d in defs); G('translate(%g %g) rotate(%g) scale(%g) translate(-64 -64)'%(x,y,rot,k)); D.b.append('<g stroke-width="%g">'%sw); D.b.extend(fix(q) for q in b); X(); X()
def mark(c,d,x=98,y=98,r=24,w=6.5): # a round mark at the corner
    C(x,y,r,c,4); L(d,'#ffffff',w,t='translate(%g %g)'%(x,y))
PLUS='M-10 0H10M0 -10V10'; TICK='M-10 0L-3 8L11 -8'; CROSS='M-8 -8L8 8M8 -8L-8 8'; UP='M0 11V-9M-9 0L0 -10L9 0'
